// Seckills begin and end on the hour. Whoever waits for one sees it begin.
import dayjs from 'dayjs'
import { ref } from 'vue'
import { useCountdown } from '@/views/page/timing'

/** Looks each minute: the phone's clock may be wrong, and the hour is another one then. While the page is hidden it waits for the return. */
export function onTheHour(look: () => unknown) {
  const next = () => dayjs().endOf('minute').add(2, 'second').valueOf()
  const due = ref(next())
  useCountdown(due, () => {
    due.value = next()
    look()
  })
}
