// The carriers' service for logging in with the phone's own number. A browser that plays the phone has the buyer's card in it.
import { Hono } from 'hono'
import { buyer } from '../world/people'

export default () =>
  new Hono().post('/carrier/getPhoneNumber', async (http) => {
    const { openid } = await http.req.json()
    return http.json({ phoneNumber: openid === 'played' ? buyer.mobile : /^1\d{10}$/.exec(openid)?.[0] })
  })
