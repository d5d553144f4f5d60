// Each file of tests finds the sample world as it begins: what others have bought, or the time they let pass, is not there.
import { beforeAll, inject } from 'vitest'

beforeAll(async () => {
  await fetch(`${inject('url')}/sandbox/control/anew`, { method: 'POST' })
})
