// Lends what the app uses and the web views of older phones lack: Android's from Chromium 88 on, and iPhones' from iOS 15 on.
// Their styles come from scripts/older-engines.ts, and a test beside that tells when something else is missing.

// Still older ones can't lay the app out, and index.html tells their users what to do.
if (!CSS.supports('aspect-ratio', '1')) throw new Error('This web view is too old')

function lend(to: object, missing: Record<string, unknown>) {
  for (const [name, value] of Object.entries(missing)) {
    if (!(name in to)) Object.defineProperty(to, name, { value, writable: true, configurable: true })
  }
}

lend(Object, { hasOwn: (record: object, name: string) => Object.prototype.hasOwnProperty.call(record, name) })
function at(this: ArrayLike<unknown>, place: number) {
  return this[place < 0 ? this.length + place : place]
}
lend(String.prototype, { at })
lend(Array.prototype, {
  at,
  findLastIndex(this: unknown[], test: (item: unknown, place: number) => boolean) {
    let place = this.length - 1
    while (place >= 0 && !test(this[place], place)) place--
    return place
  },
  findLast(this: unknown[], test: (item: unknown, place: number) => boolean) {
    return this[this.findLastIndex(test)]
  },
  toReversed(this: unknown[]) {
    return [...this].reverse()
  },
  toSorted(this: unknown[], order?: (a: unknown, b: unknown) => number) {
    return [...this].sort(order)
  },
})

// Only replies of servers are copied, and what was made of them.
lend(window, { structuredClone: (value: unknown) => value && JSON.parse(JSON.stringify(value)) })
lend(crypto, { randomUUID: () => `${Date.now()}-${Math.random()}` })

// What is inert takes no taps by a rule in look.css.
if (!('inert' in HTMLElement.prototype)) {
  Object.defineProperty(HTMLElement.prototype, 'inert', {
    get(this: HTMLElement) {
      return this.hasAttribute('inert')
    },
    set(this: HTMLElement, inert: boolean) {
      this.toggleAttribute('inert', inert)
    },
  })
}

// Where a template moves something, `transform` has to say it.
if (!('scale' in document.documentElement.style)) {
  for (const move of ['translate', 'rotate']) {
    Object.defineProperty(CSSStyleDeclaration.prototype, move, {
      set(this: CSSStyleDeclaration, value: string) {
        this.transform = value && `${move}(${value.replace(' ', ', ')})`
      },
    })
  }
}

export {}
