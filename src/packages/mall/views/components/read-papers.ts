// Fills a merchant's form with what the mall reads from pictures of papers.
import {
  getBusinessLicenseInfoApi,
  getIdentityCardInfoApi,
  type BusinessLicense,
  type IdentityCard,
} from '@/api/mall/merchant'
import { fillFrom } from '@/infrastructure/utils/merchant-forms'
import { toast } from '@/platform/ui'

/** What either paper says, in parts as `fillFrom` takes them. */
interface Readings<Form> {
  fromLicence: (licence: BusinessLicense) => Partial<Form>[]
  fromCard: (card: NonNullable<IdentityCard['result']>, side: 'portrait' | 'emblem') => Partial<Form>[]
}

export const readPapers = <Form extends object>(form: Form, { fromLicence, fromCard }: Readings<Form>) => ({
  licenceStored: (image: string) =>
    fillFrom(form, image, async () => fromLicence((await getBusinessLicenseInfoApi({ image })).data)),
  cardStored: (image: string, at: number) =>
    fillFrom(form, image, async () => {
      const { code, msg, result } = (await getIdentityCardInfoApi({ image })).data
      if (code < 0) toast(msg)
      return code > 0 && result ? fromCard(result, at === 0 ? 'portrait' : 'emblem') : []
    }),
})
