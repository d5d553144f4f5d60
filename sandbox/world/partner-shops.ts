// Three small shops that a partner helps on their way, each with a site of its own.

interface PartnerShop {
  title: string
  /**
   * Two halves of one sentence: the first ends in a comma, the second completes it.
   */
  slogan: [string, string]
  /**
   * A CSS gradient, from a darker tone to a lighter one of similar colour.
   */
  sky: string
  /**
   * The terms are text to be read, with price, unit and extras in one string, so nothing can be
   * calculated from them. The scene is a bare picture name without folder or extension, like the
   * backgrounds in the table of people, which become scenes/teapot.svg and the like.
   */
  offers: { name: string; terms: string; note: string; scene: string }[]
}

/** By the last part of their site's address. */
export const partnerShops: Record<string, PartnerShop> = {
  tea: {
    title: '山间茶席',
    slogan: ['坐下来，', '喝一泡自己采的茶'],
    sky: 'linear-gradient(160deg, #3E7B4F, #8DBB7A)',
    offers: [
      { name: '半日采茶', terms: '128 元 · 含午饭', note: '跟着茶农上山，采到的鲜叶当天炒好带走。', scene: 'seedling' },
      { name: '一桌清茶', terms: '38 元一位', note: '三泡不同年份的白茶，慢慢喝，不催。', scene: 'teapot' },
    ],
  },
  stay: {
    title: '海边民宿合作社',
    slogan: ['推开窗，', '就是早上的海'],
    sky: 'linear-gradient(160deg, #2B7FC4, #7FD0E6)',
    offers: [
      {
        name: '听海双床房',
        terms: '268 元一晚 · 含早餐',
        note: '七户渔家一起打理，早餐是当天的鱼片粥。',
        scene: 'beach-with-umbrella',
      },
      { name: '屋顶露营', terms: '158 元一晚', note: '帐篷和睡袋都搭好了，只带牙刷就行。', scene: 'camping' },
    ],
  },
  market: {
    title: '城市手作市集',
    slogan: ['每件东西，', '都认得做它的人'],
    sky: 'linear-gradient(160deg, #C2603A, #F0A860)',
    offers: [
      {
        name: '周末摊位',
        terms: '60 元一天',
        note: '一张长桌，一把伞。只收自己动手做的东西。',
        scene: 'artist-palette',
      },
      { name: '两小时学编筐', terms: '88 元 · 材料全包', note: '老师傅带着编，编歪了也好看。', scene: 'basket' },
    ],
  },
}
