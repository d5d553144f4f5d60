// Uploads, websockets and streamed answers: the app's own clients in a real browser, over a real connection.
import { afterAll, beforeAll, expect, test } from 'vitest'
import { openPhone, startApp } from '../scripts/phone.mjs'

type Clients = typeof import('../src/infrastructure/utils/upload') &
  typeof import('../src/platform/network') &
  typeof import('../src/infrastructure/utils/web-socket') &
  typeof import('../src/platform/event-stream')
type Socket = ReturnType<Clients['createSocket']>

declare global {
  /** In the browser. */
  var clients: Clients
  var heard: Record<string, unknown[]>
  var sockets: Record<string, Socket>
}

let app: Awaited<ReturnType<typeof startApp>>
let phone: Awaited<ReturnType<typeof openPhone>>

const log = async () =>
  (await (await fetch(`${app.url}/sandbox/control/log`)).json()) as { operation: string; data: { event: string } }[]
const frames = async () =>
  (await log()).filter(({ operation }) => operation === 'SOCKET group_chat').map(({ data }) => data.event)

beforeAll(async () => {
  app = await startApp()
  phone = await openPhone(app.url, { as: 'buyer' })
  // The dev server hands out single source files; the built app does not.
  await phone.page.addScriptTag({
    type: 'module',
    content: `
    import * as upload from '/src/infrastructure/utils/upload.ts'
    import * as socket from '/src/infrastructure/utils/web-socket.ts'
    import * as stream from '/src/platform/event-stream.ts'
    import * as network from '/src/platform/network.ts'
    Object.assign(window, { clients: { ...upload, ...socket, ...stream, ...network }, heard: {}, sockets: {} })`,
  })
  await phone.page.waitForFunction(() => window.clients)
})
afterAll(async () => {
  await phone.close()
  await app.stop()
})

test('a question asked anew is answered while the slow one before it still waits', async () => {
  const { page } = phone
  const operation = 'GET explore/users'
  await page.request.post(`${app.url}/sandbox/control/disturb`, { data: { operation, late: 5000 } })
  const ask = (name: string) =>
    page.evaluate((which) => {
      void clients.http({ url: '/sandbox/content/api/explore/users' }).then(() => (heard.answers ??= []).push(which))
    }, name)
  await ask('slow')
  await expect.poll(log).toContainEqual(expect.objectContaining({ operation }))
  await ask('anew')
  await expect.poll(() => page.evaluate(() => heard.answers)).toEqual(['anew', 'slow'])
})

test('a picture and a video are stored as they were, and tell how far they are', async () => {
  const stored = await phone.page.evaluate(async () => {
    const steps: (number | undefined)[][] = [[], []]
    const bytes = crypto.getRandomValues(new Uint8Array(60_000))
    const sizeAt = async (address: string) => {
      const back = new Uint8Array(await (await fetch(address)).arrayBuffer())
      return back.every((byte, at) => byte === bytes[at]) ? back.length : -1
    }
    const { data } = await clients.uploadApiFile(
      'post/uploadImage',
      new File([bytes], 'cat.png', { type: 'image/png' }),
      {
        onProgress: (percent) => steps[0]!.push(percent),
      },
    )
    const video = await clients.uploadVideoByPolicy(new File([bytes], 'cat.mp4', { type: 'video/mp4' }), {
      onProgress: (percent) => steps[1]!.push(percent),
    })
    return { sizes: [await sizeAt(data.image_url), await sizeAt(video)], ends: steps.map((each) => each.at(-1)) }
  })
  expect(stored).toEqual({ sizes: [60_000, 60_000], ends: [100, 100] })
})

test('the storage takes nothing without a valid signature, and the user is told', async () => {
  const { page } = phone
  const policy = await page.evaluate(async () =>
    (
      await fetch('/sandbox/content/api/post/getCredentials', {
        headers: { Authorization: `Bearer ${JSON.parse(localStorage.token.slice(2))}` },
      })
    ).json(),
  )
  policy.data.signature = 'forged'
  await page.request.post(`${app.url}/sandbox/control/disturb`, {
    data: { operation: 'GET post/getCredentials', reply: policy },
  })
  const failure = await page.evaluate(() =>
    clients.uploadVideoByPolicy(new File(['1'], 'a.mp4')).catch((reason) => reason),
  )
  expect(failure).toEqual({ reason: 'refused', status: 403, message: '上传失败(403)' })
  await page.getByText('上传失败(403)').waitFor()
})

test('each page has a socket of its own, and the members of a group hear what is said in it', async () => {
  const { page } = phone
  await page.clock.install()
  const enter = (name: string) =>
    new Promise<void>((resolve) => {
      const where = { sender_id: '', receiver_id: 4, type: 1 as const }
      heard[name] = []
      sockets[name] = clients.createSocket(
        (frame) => {
          if (frame.event === 'event_talk') heard[name]!.push(frame.data.content)
          // The last that comes of entering.
          if (frame.event === 'event_user_online') resolve()
        },
        () => sockets[name]!.send({ event: 'event_part_dialog', data: where }),
      )
    })
  await page.evaluate(enter, 'list')
  await page.evaluate(enter, 'chat')
  // A connection stays its owner's, whoever logs in later.
  await page.evaluate(() => window.quvaro!.loginAs('merchant'))
  await page.evaluate(enter, 'theirs')
  const say = (content: string) =>
    sockets.theirs!.send({
      event: 'event_talk',
      data: { sender_id: '', receiver_id: 4, type: 1, msg_type: 'text', content },
    })
  expect(await page.evaluate(say, '晚上吃面吗')).toBe(true)
  await page.waitForFunction(() => heard.list!.length && heard.chat!.length)

  const leave = () =>
    sockets.list!.close({ event: 'event_quit_dialog', data: { sender_id: '', receiver_id: 4, type: 1 } })
  await page.evaluate(leave)
  await page.evaluate(say, '七点，老地方')
  await page.waitForFunction(() => heard.chat!.length === 2)
  expect(await page.evaluate(() => heard)).toMatchObject({ list: ['晚上吃面吗'], chat: ['晚上吃面吗', '七点，老地方'] })
  await expect.poll(frames).toContain('event_quit_dialog')

  await page.clock.fastForward(50_000)
  await expect.poll(frames).toContain('heartbeat')
})

test('an answer is read while it is being written, however it is cut', async () => {
  const answer = (await phone.page.evaluate(
    () =>
      new Promise((resolve) => {
        const told: string[] = []
        clients.streamEvents(
          { url: '/sandbox/agent/chat', headers: { 'X-API-KEY': 'key' }, data: { query: '减脂晚餐吃什么？' } },
          {
            opened: (status) => told.push(String(status)),
            message: (data) => told.push(JSON.parse(data).data.content),
            finished: () => resolve(told),
          },
        )
      }),
  )) as string[]
  expect(answer.length).toBeGreaterThan(4)
  expect(answer.join('')).toMatch(/^200.*晚餐/s)

  const stopped = await phone.page.evaluate(
    () =>
      new Promise((resolve) => {
        let calls = 0
        const count = () => {
          calls += 1
        }
        const stop = clients.streamEvents(
          { url: '/sandbox/agent/chat', headers: { 'X-API-KEY': 'key' } },
          {
            message: () => {
              count()
              stop()
              setTimeout(() => resolve(calls), 500)
            },
            error: count,
            finished: count,
          },
        )
      }),
  )
  expect(stopped).toBe(1)
})
