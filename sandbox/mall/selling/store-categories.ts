// The categories that a store sorts its own goods into: headings, and shelves below them. Buyers find the goods by them, too.
import type {
  CategoryOption,
  createStoreCategoryApi,
  deleteStoreCategoryApi,
  getMerchantCategoryApi,
  getParentCategoriesApi,
  getStoreCategoriesApi,
  merCategorySelectApi,
  StoreCategory,
  updateStoreCategoryApi,
} from '@/api/mall/merchant-goods'
import { answer, operations, saying, type Call } from '../../core/server'
import { day, drop, slice, type World } from '../../core/world'
import { deny, newId, trade, type Product } from '../../trade/records'
import { staffedStore } from '../../trade/rights'
import { categoryOf, liesIn } from '../shopping/categories'

/** Samples have numbers of their own in every store. */
const sampleId = (store: number, at: number) => store * 1000 + at
/**
 * Goods younger than this count as new in shelvesOf.
 */
const season = 60 * day

/**
 * Goods of post stations don't count, and a store without goods of its own starts with no
 * categories. Store 7 gets the headings 7001 and 7002; 7003 and 7004 lie below the second.
 */
function samples(products: readonly Product[], store: number): StoreCategory[] {
  const own = products.filter((product) => product.store === store && !product.station)
  if (!own.length) return []
  // Without a pid the category is a heading: 0 stands for "no parent" throughout.
  const category = (store_category_id: number, cate_name: string, pid = 0, pic = ''): StoreCategory => ({
    store_category_id,
    cate_name,
    pic,
    pid,
    is_show: 1,
    sort: 0,
  })
  // One shelf for each category that the goods belong to. When several goods share one, the Map
  // keeps the place of the first but the product of the last, whose shelf name and first picture
  // are then shown. The shelf's number is the mall's own category number, so categoryOf finds it
  // again in shelvesOf.
  const shelves = new Map(own.map((product) => [categoryOf(product), product]))
  return [
    category(sampleId(store, 1), '按品类找'),
    ...[...shelves].map(([id, { shelf, pictures }]) => category(id, shelf, sampleId(store, 1), pictures[0])),
    category(sampleId(store, 2), '店长推荐'),
    category(sampleId(store, 3), '热卖好物', sampleId(store, 2)),
    category(sampleId(store, 4), '新品尝鲜', sampleId(store, 2)),
  ]
}

/**
 * Samples are taken from the goods that exist when this is built. Goods added afterwards bring no
 * new shelves; only save does.
 */
const kept = slice((world) => new Map(trade(world).stores.map(({ id }) => [id, samples(trade(world).products, id)])))

/**
 * Hands out the live list, not a copy, because save pushes to it and delete drops from it. That is
 * why a store that isn't in the map yet gets its empty list stored before it is returned.
 */
function categoriesIn(world: World, store: number) {
  if (!kept(world).has(store)) kept(world).set(store, [])
  return kept(world).get(store)!
}

/** Where a merchant has put some goods; before anybody has, where goods of their kind lie. */
export function shelvesOf(world: World, product: Product) {
  // A merchant's choice replaces the guess completely. Since ?? only reacts to null and undefined,
  // an empty choice means no shelf at all. Without a choice, goods of store 7 that are marked good
  // and ten days old lie on the shelf of their category, on 7003 and on 7004.
  const { store, good, created_at, more } = product
  const isNew = created_at > world.now() - season
  const chosen = more?.mer_cate_id ?? [
    categoryOf(product),
    ...(good ? [sampleId(store, 3)] : []),
    ...(isNew ? [sampleId(store, 4)] : []),
  ]
  // Looking the numbers up in the store's list drops those whose category has been deleted, so
  // goods needn't be changed when a shelf goes.
  return categoriesIn(world, store).filter(({ store_category_id: id }) => chosen.includes(id))
}

/** Whether goods lie on a shelf, or below a heading. Designs of stores name the mall's categories as well. */
export function liesOn(world: World, product: Product, id: number) {
  // The store's own categories are asked first, because its sample shelves share numbers with the
  // mall's. Goods on 7003 lie on 7002 as well, since that is the pid of their shelf.
  const isOwn = categoriesIn(world, product.store).some(({ store_category_id }) => store_category_id === id)
  return isOwn
    ? shelvesOf(world, product).some(({ store_category_id, pid }) => id === store_category_id || id === pid)
    : liesIn(product, id)
}

/** As a tree. Buyers don't see what is hidden. */
export function storeTree(world: World, store: number, all = false) {
  // Children are only attached to headings that are shown, so hiding a heading hides its shelves
  // too, whatever their own is_show says.
  const shown = categoriesIn(world, store).filter(({ is_show }) => all || is_show)
  // Spreading makes a new object for each heading, so children never end up in the stored records.
  // Two levels are all that this builds; save keeps to that.
  return shown
    .filter(({ pid }) => !pid)
    .map((top) => ({ ...top, children: shown.filter(({ pid }) => pid === top.store_category_id) }))
}

const own = (call: Call) => categoriesIn(call.world, staffedStore(call, 'goods').id)

/**
 * Returns the stored record itself, which save then changes in place.
 */
function categoryIn(call: Call) {
  const category = own(call).find(({ store_category_id }) => store_category_id === Number(call.params.id))
  if (!category) throw deny('分类不存在')
  return category
}

/**
 * Creates without known, edits with it. An edit replaces all of the fields: a missing is_show
 * hides the category, a missing sort becomes 0 and a missing picture is emptied.
 */
function save(call: Call, known?: StoreCategory) {
  const { cate_name = '', pic = '', pid, is_show, sort } = call.data as Partial<StoreCategory>
  const all = own(call)
  const parent = Number(pid) || 0
  if (!cate_name.trim()) throw deny('请输入分类名称')
  // The parent must be a heading of the same store and not the category itself. A shelf below
  // another shelf would be missing from storeTree.
  if (parent && !all.some((one) => one.store_category_id === parent && !one.pid && one !== known))
    throw deny('上级分类不存在')
  // Moving a heading that has shelves would push them to a third level. For a new category known
  // is undefined, which no pid equals, so the check lets it pass.
  if (parent && all.some((one) => one.pid === known?.store_category_id))
    throw deny('该分类下还有子分类，不能移到其他分类下')
  const category = {
    cate_name,
    pic,
    pid: parent,
    is_show: Number(is_show) ? (1 as const) : (0 as const),
    sort: Number(sort) || 0,
  }
  // The number isn't among the assigned fields, so goods and shelves that refer to the category
  // still find it after an edit.
  if (known) Object.assign(known, category)
  else all.push({ store_category_id: newId(call.world), ...category })
  return saying(known ? '编辑成功' : '添加成功')
}

/**
 * Without children the spread gets undefined or 0 and adds nothing, so a category at the end of a
 * branch has no children key at all.
 */
const toOption = ({ store_category_id: value, cate_name: label, pid, children }: StoreCategory): CategoryOption => ({
  value,
  label,
  parent_id: pid,
  ...(children?.length && { children: children.map(toOption) }),
})

export default operations({
  'GET server/:mer_id/category/lst': answer<typeof getStoreCategoriesApi>((call) =>
    storeTree(call.world, staffedStore(call, 'goods').id, true),
  ),
  'GET server/:mer_id/category/select': answer<typeof merCategorySelectApi>((call) =>
    storeTree(call.world, staffedStore(call, 'goods').id, true).map(toOption),
  ),
  'GET server/:mer_id/category/getPCategory/:id': answer<typeof getParentCategoriesApi>((call) =>
    own(call).filter(({ store_category_id: id, pid }) => !pid && id !== Number(call.params.id)),
  ),
  'GET server/:mer_id/category/detail/:id': answer<typeof getMerchantCategoryApi>((call) => categoryIn(call)),
  'POST server/:mer_id/category/create': answer<typeof createStoreCategoryApi>((call) => save(call)),
  'POST server/:mer_id/category/update/:id': answer<typeof updateStoreCategoryApi>((call) =>
    save(call, categoryIn(call)),
  ),
  'POST server/:mer_id/category/delete/:id': answer<typeof deleteStoreCategoryApi>((call) => {
    const all = own(call)
    const category = categoryIn(call)
    // Shelves whose heading had gone would be neither headings nor anybody's children, and
    // storeTree would show them nowhere.
    if (all.some(({ pid }) => pid === category.store_category_id)) throw deny('请先删除该分类下的子分类')
    drop(all, category)
    return saying('删除成功')
  }),
})
