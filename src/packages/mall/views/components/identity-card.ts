// What the mall reads from a picture of an identity card.
import { getIdentityCardInfoApi } from '@/api/mall/merchant'
import { toast } from '@/platform/ui'

/** Nothing when it can't be read; the user is told why. */
export async function readIdentityCard(image: string) {
  const {
    data: { code, msg, result },
  } = await getIdentityCardInfoApi({ image })
  if (code < 0) toast(msg)
  return code > 0 ? result : undefined
}
