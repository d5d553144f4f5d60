// The mall's categories: what kind of goods, and below that the shelves of the stores that sell them.
import type { GoodsCategory } from '@/api/mall/products'
import { sampleGoods } from '../../world/goods'
import { picture } from '../../world/pictures'
import { categories, type Category } from '../../world/shops'

const names = Object.keys(categories) as Category[]
const shelves = [...new Set(sampleGoods.map(({ category, shelf }) => `${category}/${shelf}`))]
const shelfId = (category: Category, shelf: string) => 101 + shelves.indexOf(`${category}/${shelf}`)

/** Every kind has one middle level, with the shelves below it. */
export const middleOf = (category: Category) => `${category}分类`

export const tree: GoodsCategory[] = names.map((name, at) => ({
  store_category_id: at + 1,
  cate_name: name,
  pic: picture(`signs/${categories[name]}.svg`),
  children: [
    {
      store_category_id: 51 + at,
      cate_name: middleOf(name),
      pic: '',
      children: shelves
        .filter((shelf) => shelf.startsWith(`${name}/`))
        .map((shelf): GoodsCategory => ({
          store_category_id: 101 + shelves.indexOf(shelf),
          cate_name: shelf.split('/')[1]!,
          pic: sampleGoods.find((goods) => `${goods.category}/${goods.shelf}` === shelf)!.pictures[0]!,
          children: [],
        })),
    },
  ],
}))

interface Placed {
  category: Category
  shelf: string
}

export const categoryOf = ({ category, shelf }: Placed) => shelfId(category, shelf)

/** Whether goods lie in a category of any level. An id that no category has stands for all of them. */
export function liesIn({ category, shelf }: Placed, id: number) {
  if (id > 100) return !shelves[id - 101] || shelfId(category, shelf) === id
  const name = names[id > 50 ? id - 51 : id - 1]
  return !name || category === name
}

/** Where goods of a third-level category lie. */
export function placeOf(id: number): Placed | undefined {
  const [category, shelf] = shelves[id - 101]?.split('/') ?? []
  return category ? { category: category as Category, shelf: shelf! } : undefined
}

export const topOf = ({ category }: Placed) => names.indexOf(category) + 1
