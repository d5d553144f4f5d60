// What the buyer of the sample world has put into the cart and not yet bought.
import { when } from '../../trade/hooks'
import { newId, trade } from '../../trade/records'
import { buyer } from '../../world/people'

const lines = [
  { name: '秦岭山里的绿心猕猴桃', number: 3 },
  { name: '云南高原蓝莓', number: 1 },
  { name: '防滑登山鞋', number: 1 },
  { name: '轻量防泼水双肩包', number: 2 },
  // Sold out meanwhile
  { name: '', number: 1 },
]

when('opened', (world) => {
  const { products, cart } = trade(world)
  for (const { name, number } of lines) {
    const product = products.find(
      (one) => !one.station && (name ? one.name.startsWith(name) : one.skus.some(({ stock }) => !stock)),
    )
    const sku = product?.skus.find(({ stock }) => (name ? stock >= number : !stock))
    if (sku)
      cart.push({
        id: newId(world),
        buyer: buyer.user_code,
        product: product!.id,
        sku: sku.unique,
        number,
        at_once: false,
      })
  }
})
