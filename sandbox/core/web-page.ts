// The look that small web pages of partners share.
import { html, raw } from 'hono/html'

type Html = ReturnType<typeof html>

const style = raw(`
  * { box-sizing: border-box; margin: 0; }
  html { min-height: 100%; background: #F4F6F9; color: #111; font: 15px/1.5 -apple-system, "PingFang SC", "Noto Sans CJK SC", system-ui, sans-serif; }
  body { max-width: 430px; margin: auto; padding: 24px 16px; display: grid; gap: 16px; }
  header, body > .faint { text-align: center; }
  header { color: #777; font-size: 14px; }
  section { padding: 32px 20px; border-radius: 16px; background: #fff; text-align: center; text-wrap: balance; overflow-wrap: anywhere; }
  .amount { font-size: 44px; font-weight: 600; line-height: 1.3; }
  .amount small { font-size: 24px; margin-right: 4px; }
  .faint { color: #999; font-size: 13px; }
  .sign { width: 64px; height: 64px; margin: 0 auto 16px; border-radius: 50%; background: var(--accent); color: #fff; font-size: 34px; line-height: 64px; }
  form { display: grid; gap: 12px; }
  input { height: 48px; padding: 0 20px; border: 0; border-radius: 24px; background: #fff; font: 17px system-ui, sans-serif; }
  button { height: 48px; border: 0; border-radius: 24px; background: var(--accent); color: #fff; font: 600 17px system-ui, sans-serif; cursor: pointer; }
  button.plain { background: #fff; color: #777; font-weight: 400; }
  section .plain { background: #F2F3F5; color: #111; }
  button:active { opacity: .7; }
`)

/** Where the app names the page in a bar of its own, `line` says something else above it. */
export const webPage = (title: string, accent: string, body: Html, line = title) =>
  html`<!doctype html>
    <html lang="zh-CN" style="--accent: ${accent}">
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width, initial-scale=1" />
      <title>${title}</title>
      <link rel="icon" href="data:," />
      <style>
        ${style}
      </style>
      <header>${line}</header>
      ${body}
    </html>`

export const amount = (yuan: number) => html`<p class="amount"><small>¥</small>${yuan.toFixed(2)}</p>`

/** Leaves the page, be it shown inside the app or in a tab of its own. */
export const leave = "parent.postMessage({ data: [{ action: 'close' }] }, '*'); window.close()"
export const back = html`<form onsubmit="${leave}; return false"><button class="plain">返回应用</button></form>`
