// Lets the type checker know the `van-…` tags, which the build resolves.
type Vant = typeof import('vant')
type VantTags = { [Name in keyof Vant as Name extends string ? `Van${Name}` : never]: Vant[Name] }

declare module 'vue' {
  export interface GlobalComponents extends VantTags {}
}

export {}
