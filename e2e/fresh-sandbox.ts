// Each file of tests finds the sample world as it begins: what others have bought, or the time they let pass, is not there.
import { beforeAll } from 'vitest'
import { control } from './app'

beforeAll(async () => {
  await control('anew')
})
