// Blocks that ask for what they show appear together: nothing moves under a finger.
import { inject, nextTick, onScopeDispose, provide, ref, shallowReactive, watch, type InjectionKey } from 'vue'
import { wait } from '@/platform/wait'

type HasCome = () => boolean
const gathering: InjectionKey<Set<HasCome>> = Symbol('gathering')

/** How long those that have come wait for the others, and for word of which there are, in ms. */
const patience = { others: 2000, word: 8000 }

/** Whether all blocks below this component have come. `begun`: it is known which there are. */
export function useGathering(begun: () => boolean) {
  const blocks = shallowReactive(new Set<HasCome>())
  provide(gathering, blocks)
  const made = ref(false)
  const whole = ref(false)
  function end() {
    whole.value = true
  }
  void wait(patience.word).then(end)
  watch(
    begun,
    async (has) => {
      if (!has || made.value) return
      await nextTick()
      made.value = true
      void wait(patience.others).then(end)
    },
    { immediate: true },
  )
  watch(
    () => made.value && [...blocks].every((hasCome) => hasCome()),
    (all) => all && end(),
  )
  return whole
}

/** For a block that stands among others. */
export function joinGathering(hasCome: HasCome) {
  const blocks = inject(gathering, undefined)
  blocks?.add(hasCome)
  onScopeDispose(() => blocks?.delete(hasCome))
}
