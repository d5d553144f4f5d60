// Rows that a server hands out all at once are drawn a few at a time, as far as somebody scrolls: thousands would hold the phone up.
//
//     const people = useRecord(async () => (await api.everybody()).data.items)
//     const rows = useDrawn(() => people.data, people)
//     <person-row v-for="person in rows.items" :key="person.id" :person />
//     <list-foot :list="rows" />
import { computed, reactive, ref } from 'vue'
import type { RecordState } from './record'

/** They fill a screen. */
const step = 16

/** `record` brings the rows: whether they are on their way, and how to ask again. */
export function useDrawn<Row extends object>(
  all: () => readonly Row[] | undefined,
  record?: Pick<RecordState<unknown>, 'loading' | 'failed' | 'reason' | 'empty' | 'load'>,
) {
  const drawn = ref(step)
  const rows = computed(() => all() ?? [])
  const more = computed(() => drawn.value < rows.value.length)
  return reactive({
    items: computed(() => rows.value.slice(0, drawn.value)),
    more,
    loading: computed(() => record?.loading ?? false),
    failed: computed(() => record?.failed ?? false),
    reason: computed(() => record?.reason),
    empty: computed(() => (record?.empty ?? true) && !rows.value.length),
    next: async () => {
      if (more.value && !record?.failed) drawn.value += step
      else await record?.load()
    },
  })
}
