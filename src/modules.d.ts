declare module '~icons/*' {
  import type { FunctionalComponent, SVGAttributes } from 'vue'
  const icon: FunctionalComponent<SVGAttributes>
  export default icon
}

declare module '@vant/touch-emulator'

declare module 'virtual:replies' {
  /** What each operation of the catalogues promises, by server, method and path. "*" stands for what parameters put in. */
  const replies: Record<string, import('@/infrastructure/request/fit').Shape>
  export default replies
}
