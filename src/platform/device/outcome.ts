// How something that was asked of the phone can fail. Everything in this folder rejects with a `DeviceError` and nothing else.

/** `missing`: what it takes is not on this phone: an app, a sensor, a switched-on location service. */
export type Reason = 'cancelled' | 'refused' | 'missing' | 'failed'

const sentences: Record<Reason, string> = {
  cancelled: '已取消',
  refused: '没有权限，请到系统设置中开启',
  missing: '手机不支持此功能',
  failed: '操作失败，请稍后重试',
}

export class DeviceError extends Error {
  constructor(
    readonly reason: Reason,
    sentence = sentences[reason],
    cause?: unknown,
  ) {
    super(sentence, { cause })
    this.name = 'DeviceError'
  }
}

/** Plugins and browsers tell their reasons in English sentences and names of their own. */
export function toDeviceError(error: unknown) {
  if (error instanceof DeviceError) return error
  const { name = '', message = '' } = (error ?? {}) as Partial<Error>
  const text = `${name} ${message}`
  const reason = /cancel|AbortError/i.test(text)
    ? 'cancelled'
    : /denied|permission|not ?allowed/i.test(text)
      ? 'refused'
      : 'failed'
  return new DeviceError(reason, undefined, error)
}
