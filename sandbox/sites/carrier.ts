// The carriers' service for logging in with the phone's own number. The pass of a browser that plays the phone names it.
import { Hono } from 'hono'

export default () => new Hono().post('/carrier/getPhoneNumber', async (http) => {
  const { openid } = await http.req.json()
  return http.json(/^1\d{10}$/.test(openid) ? { phoneNumber: openid } : {})
})
