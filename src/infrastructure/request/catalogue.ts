// How catalogues describe an operation in one line, whichever server answers it.
import { sendOnce, upToDate } from './deduplicate'

/** Arguments of an operation: none, an optional record or a record. */
type Args<Params> = [Params] extends [void] ? [] : void extends Params ? [data?: Exclude<Params, void>] : [data: Params]

export type Operation<Envelope, Params> = (...args: Args<Params>) => Promise<Envelope>

/** A path, or what makes one from the parameters. `at` encodes what it puts in. */
export type Path<Params> = string | ((data: Params) => string)

export interface Description {
  /** Fields that are always sent and that the caller cannot change. */
  fixed?: Record<string, unknown>
  /** Meant twice when it is sent twice: a like that goes on and off, a message, a tip. */
  repeats?: boolean
  /** For an operation that takes a single value: the name under which it is sent. */
  wrap?: string
}

/** `by` names the server and its method. What `asks` changes nothing. */
export function describe<Envelope, Params>(
  by: string,
  asks: boolean,
  send: (path: string, data: object | undefined) => Promise<Envelope>,
  path: Path<Params>,
  { fixed, wrap, repeats }: Description = {},
): Operation<Envelope, Params> {
  return ((params?: Params) => {
    const inPath = typeof path === 'function'
    const record = inPath ? undefined : wrap ? { [wrap]: params } : (params as object | undefined)
    const data = fixed ? { ...record, ...fixed } : record
    const to = inPath ? path(params as Params) : path
    const words = `${by} ${to} ${JSON.stringify(data)}`
    const run = () => send(to, data)
    return asks ? upToDate(words, run) : repeats ? run() : sendOnce(words, run)
  }) as Operation<Envelope, Params>
}

/** Path text with its values percent-encoded: at`publicity/show/${id}`. Dots alone, as links may bring them, would name another operation. */
export const at = (texts: TemplateStringsArray, ...values: (string | number)[]) =>
  String.raw({ raw: texts }, ...values.map((value) => encodeURIComponent(value).replace(/^\.{1,2}$/, '_')))
