// What goods are sold in, by their `product_type`. Ordinary ones have no name.
export const activityNames: Partial<Record<number, string>> = { 1: '秒杀', 2: '预售', 3: '助力', 4: '拼团' }
