// Which rows of a list are ticked, by id. A group is ticked when all of its rows are.
import { computed, reactive } from 'vue'

export function useTicks(all: () => readonly number[]) {
  const ticked = reactive(new Set<number>())
  const isOn = (ids: readonly number[]) => ids.length > 0 && ids.every((id) => ticked.has(id))
  function set(ids: readonly number[], on: boolean) {
    for (const id of ids) {
      if (on) ticked.add(id)
      else ticked.delete(id)
    }
  }
  return reactive({
    isOn,
    set,
    toggle: (id: number) => set([id], !isOn([id])),
    chosen: computed(() => all().filter((id) => ticked.has(id))),
    all: computed({ get: () => isOn(all()), set: (on) => set(all(), on) }),
    clear: () => ticked.clear(),
  })
}
