// How catalogues describe an operation in one line, whichever server answers it.

/** Arguments of an operation: none, an optional record or a record. */
type Args<Params> = [Params] extends [void] ? [] : void extends Params ? [data?: Exclude<Params, void>] : [data: Params]

export type Operation<Envelope, Params> = (...args: Args<Params>) => Promise<Envelope>

/** A path, or what makes one from the parameters. `at` encodes what it puts in. */
export type Path<Params> = string | ((data: Params) => string)

export interface Description {
  /** Fields that are always sent and that the caller cannot change. */
  fixed?: Record<string, unknown>
  /** Sends the parameters also when the path is made from them. */
  sendAll?: boolean
  /** Meant twice when it is sent twice: a like that goes on and off, a message, a tip. */
  repeats?: boolean
  /** For an operation that takes a single value: the name under which it is sent. */
  wrap?: string
}

export function describe<Envelope, Params>(
  send: (path: string, data: object | undefined) => Promise<Envelope>,
  path: Path<Params>,
  { fixed, sendAll, wrap }: Description = {},
): Operation<Envelope, Params> {
  return ((data?: Params) => {
    const inPath = typeof path === 'function'
    const record = inPath && !sendAll ? undefined : wrap ? { [wrap]: data } : (data as object | undefined)
    return send(inPath ? path(data as Params) : path, fixed ? { ...record, ...fixed } : record)
  }) as Operation<Envelope, Params>
}

/** Path text with its values percent-encoded: at`publicity/show/${id}`. Dots alone, as links may bring them, would name another operation. */
export const at = (texts: TemplateStringsArray, ...values: (string | number)[]) =>
  String.raw({ raw: texts }, ...values.map((value) => encodeURIComponent(value).replace(/^\.{1,2}$/, '_')))
