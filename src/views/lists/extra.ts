// What a page can do without, such as how many there are, or what others look for:
//
//     const counts = useExtra(async () => (await getCountsApi()).data)
//
// Nobody is told when it can't be had. It is asked for again when the page brings itself up to date, as whoever tries again makes it do.
import { shallowRef } from 'vue'
import { quietly } from '@/infrastructure/request/failure'
import { onRenewal } from '@/platform/pages'

/** Nothing until it has come. */
export function useExtra<Data>(ask: () => Promise<Data>) {
  const extra = shallowRef<Data>()
  const load = () =>
    quietly(ask(), (answer) => {
      extra.value = answer
    })
  load()
  onRenewal(() => extra.value === undefined && load())
  return extra
}
