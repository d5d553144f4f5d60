// The sandbox's controls, for the cards beside the phone.
import { appConfig } from '../settings'

const root = appConfig.smsInboxUrl.replace(/inbox$/, '')

export async function ask<Reply>(path: string, data?: object): Promise<Reply> {
  const reply = await fetch(root + path, data && { method: 'POST', body: JSON.stringify(data) })
  return reply.json() as Promise<Reply>
}
