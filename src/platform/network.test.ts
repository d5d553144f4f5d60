import { phone } from '../../tests/phone'
import { expect, test } from 'vitest'
import { http } from './network'

test('a request of the phone itself is given up in time, however long the phone would wait', async () => {
  phone.answer('CapacitorHttp.request', () => new Promise(() => {}))
  await expect(http({ url: 'https://map.example/places', timeout: 20 })).rejects.toThrow('nothing has come')
})
