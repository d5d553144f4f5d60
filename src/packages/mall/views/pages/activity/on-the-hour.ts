// Seckills begin and end on the hour. Whoever waits for one sees it begin.
import dayjs from 'dayjs'
import { ref } from 'vue'
import { useCountdown } from '@/views/page/timing'

/** While the page is hidden it waits for the return. */
export function onTheHour(run: () => unknown) {
  // The phone's clock may be a little ahead of the server's.
  const next = () => dayjs().endOf('hour').add(2, 'second').valueOf()
  const due = ref(next())
  useCountdown(due, () => {
    due.value = next()
    run()
  })
}
