// Of the sheets of a page one is open at a time: `shown` names it, `sheet` binds each to its name.
//
//     <page-sheet v-bind="sheet('rates')" title="…">
import { ref, type Ref } from 'vue'

export function useOneSheet<Name extends string>() {
  const shown = ref('') as Ref<Name | ''>
  const sheet = (name: Name) => ({
    show: shown.value === name,
    'onUpdate:show': (show: boolean) => {
      shown.value = show ? name : ''
    },
  })
  return { shown, sheet }
}
