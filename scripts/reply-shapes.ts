// Hands each operation of the catalogues the shape that its reply type promises, so that `fit` can make the reply fit it:
//
//     interface Follow { user_id: number; signature?: string }         const $Follow = { user_id: 'n', 'signature?': 't' }
//     myFans: get<Follow[], PageQuery>('user/myFans')                  myFans: get<…>('user/myFans', undefined, [() => $Follow])
//
// The shapes of a file's types are a module of their own, for they are needed in other places than its operations.
// `virtual:replies` has those of all operations, for the sandbox. They also name what fits as it comes.
import { createHash } from 'node:crypto'
import { mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type ts from 'typescript'
import { normalizePath, type Plugin } from 'vite'

interface Reading {
  /** What stands in each module of shapes, by its name. */
  modules: Record<string, string>
  /** What goes into each catalogue: arguments with their places, and the shapes that these need. */
  catalogues: Record<string, { shapes: string; replies: [at: number, text: string][] }>
  /** The module with the shapes of all operations. */
  replies: string
}

const folder = normalizePath(join(process.cwd(), 'src/api'))
const moduleOf = (file: string) => `virtual:shapes${file.slice(folder.length)}`
const allReplies = 'virtual:replies'

const catalogueFiles = () =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((name) => name.endsWith('.ts') && !name.endsWith('.test.ts'))
    .map((name) => `${folder}/${normalizePath(name)}`)
    .sort()

async function readTypes(files: string[]): Promise<Reading> {
  const { default: ts } = await import('typescript')
  const { config } = ts.readConfigFile('tsconfig.json', ts.sys.readFile)
  const { options } = ts.parseJsonConfigFileContent(config, { ...ts.sys, readDirectory: () => [] }, process.cwd())
  const program = ts.createProgram(files, { ...options, types: [] })
  const types = program.getTypeChecker()
  const nothing = ts.TypeFlags.Undefined | ts.TypeFlags.Null | ts.TypeFlags.Void
  const mayLack = (type: ts.Type) => type.isUnion() && type.types.some(({ flags }) => flags & nothing)

  const isRecord = (type: ts.Type) =>
    Boolean(type.flags & (ts.TypeFlags.Object | ts.TypeFlags.Intersection)) &&
    !types.isArrayType(type) &&
    !types.isTupleType(type)

  return { ...write(false), replies: write(true).replies }

  function write(thoroughly: boolean) {
    /** Lines of code for each module, and the names that it takes from others. */
    const written = new Map<string, { lines: string[]; needs: Map<string, string> }>()
    const moduleNamed = (name: string) =>
      written.get(name) ?? written.set(name, { lines: [], needs: new Map() }).get(name)!
    const textOf = (name: string) => {
      const { lines, needs } = moduleNamed(name)
      return [...[...needs].map(([shape, from]) => `import { ${shape} } from '${from}'`), ...lines].join('\n')
    }

    const homes = new Map<ts.Type, { name: string; module: string }>()
    /** Where a type without parameters has its name. */
    function homeOf(type: ts.Type) {
      const symbol = type.aliasSymbol ?? type.symbol
      const file = symbol?.declarations?.[0]?.getSourceFile().fileName
      const isGeneric = type.aliasSymbol
        ? type.aliasTypeArguments?.length
        : ((type as ts.TypeReference).target ?? type) !== type
      if (isGeneric || symbol?.name.startsWith('__') || !file || !files.includes(file)) return undefined
      const names = [...homes.values()].map(({ name }) => name)
      let name = `$${symbol.name}`
      while (names.includes(name)) name += '_'
      return { name, module: moduleOf(file) }
    }

    const partsOf = (type: ts.Type) => (type.isUnion() ? type.types : [type])
    const isEmpty = (type: ts.Type) =>
      type.flags & nothing ||
      (type.isStringLiteral() && !type.value) ||
      (types.isTupleType(type) && !types.getTypeArguments(type as ts.TypeReference).length)

    /** Of something that is one of these. */
    function shapeOfOne(all: ts.Type[], user: string): string {
      const parts = all.filter((one) => !isEmpty(one))
      // A number, or a word of its own such as "offline".
      const isWord = (one: ts.Type) =>
        one.isStringLiteral() && parts.some(({ flags }) => flags & ts.TypeFlags.NumberLike)
      const shapes = new Set(parts.filter((one) => !isWord(one)).map((one) => shapeOf(one, user)))
      if (shapes.size === 1) return [...shapes][0]!
      return parts.length && parts.every(isRecord) ? fieldsOf(parts, user) : '0'
    }

    function shapeOf(type: ts.Type, user: string): string {
      if (type.isUnion()) return shapeOfOne(type.types, user)
      if (type.flags & ts.TypeFlags.BooleanLike) return '"b"'
      if (type.flags & ts.TypeFlags.NumberLike) return '"n"'
      if (type.flags & ts.TypeFlags.StringLike) return '"t"'
      if (types.isArrayType(type)) return `[${shapeOf(types.getTypeArguments(type as ts.TypeReference)[0]!, user)}]`
      if (!isRecord(type)) return '0'

      const home = homes.get(type) ?? homeOf(type)
      if (!home) return fieldsOf([type], user)
      if (!homes.has(type)) {
        homes.set(type, home)
        moduleNamed(home.module).lines.push(`export const ${home.name} = ${fieldsOf([type], home.module)}`)
      }
      if (home.module !== user) moduleNamed(user).needs.set(home.name, home.module)
      return `() => ${home.name}`
    }

    /** Of a record, or of the several kinds that it may be of. */
    function fieldsOf(kinds: ts.Type[], user: string): string {
      const anyName = kinds.length === 1 && types.getIndexInfosOfType(kinds[0]!)[0]
      if (anyName) return `{ "*": ${shapeOf(anyName.type, user)} }`
      const fields = kinds.flatMap((kind) => types.getPropertiesOfType(kind))
      const names = new Set(fields.map(({ name }) => name))
      const lines = [...names].flatMap((name) => {
        const own = fields.filter((field) => field.name === name)
        const kept = own.map((field) => types.getTypeOfSymbol(field))
        const shape = shapeOfOne(kept.flatMap(partsOf), user)
        // A number that is missing stays so in any case.
        if (shape === '0' && !thoroughly) return []
        const mayBeMissing =
          own.length < kinds.length || own.some(({ flags }) => flags & ts.SymbolFlags.Optional) || kept.some(mayLack)
        return `${JSON.stringify(mayBeMissing && (shape !== '"n"' || thoroughly) ? `${name}?` : name)}: ${shape}`
      })
      return `{ ${lines.join(', ')} }`
    }

    /** The paths that an operation is asked at, "*" for what its parameters put in. Some are given to a function that makes several. */
    function pathsOf(call: ts.CallExpression) {
      const maker = ts.isIdentifier(call.arguments[0]!) && ts.findAncestor(call, ts.isVariableDeclaration)
      const text = maker ? call.getSourceFile().text : call.arguments[0]!.getText()
      const quoted = maker ? new RegExp(`\\b${maker.name.getText()}\\((['\`])(.+?)\\1`, 'g') : /(['`])(.+?)\1/g
      return [...text.matchAll(quoted)].map(([, , path]) => path!.replace(/\?.*/, '').replace(/\$\{.+?\}/g, '*'))
    }

    const operations: string[] = []
    const replies = new Map<string, [at: number, text: string][]>(files.map((file) => [file, []]))
    for (const file of files) {
      const server = file.startsWith(`${folder}/mall/`) ? 'mall' : 'content'
      const visit = (node: ts.Node) => {
        ts.forEachChild(node, visit)
        if (!ts.isCallExpression(node) || !node.typeArguments) return
        const maker = node.expression.getText()
        const method = { get: 'GET', ask: 'POST', post: 'POST', remove: 'DELETE' }[maker]
        const type = types.getTypeFromTypeNode(node.typeArguments[0]!)
        const inside = method || maker === 'reader' ? shapeOf(type, file) : '0'
        if (inside === '0') return
        const shape = mayLack(type) ? `{ "?": ${inside} }` : inside
        if (!method) {
          replies.get(file)!.push([node.getEnd() - 1, shape])
          return
        }
        const missing = node.arguments.length < 2 ? ', undefined' : ''
        replies.get(file)!.push([node.arguments.at(-1)!.getEnd(), `${missing}, ${shape}`])
        operations.push(...pathsOf(node).map((path) => `'${server} ${method} ${path}': ${shape},`))
      }
      visit(program.getSourceFile(file)!)
    }

    return {
      modules: Object.fromEntries([...written.keys()].map((name) => [name, textOf(name)])),
      catalogues: Object.fromEntries(
        files.map((file) => [file, { shapes: textOf(file), replies: replies.get(file)! }]),
      ),
      replies: [...[...written.values()].flatMap(({ lines }) => lines), 'export default {', ...operations, '}'].join(
        '\n',
      ),
    }
  }
}

/** Reading the types takes a second, so what was read is kept for as long as they stay. */
async function read(): Promise<Reading> {
  const files = catalogueFiles()
  const hash = createHash('sha256')
  for (const file of [...files, 'scripts/reply-shapes.ts', 'node_modules/typescript/package.json'])
    hash.update(file).update(readFileSync(file))
  const types = hash.digest('hex')
  const kept = '.cache/replies.json'
  try {
    const known = JSON.parse(readFileSync(kept, 'utf8')) as { types: string; reading: Reading }
    if (known.types === types) return known.reading
  } catch {
    // There is none yet, or another process is just writing it.
  }
  const reading = await readTypes(files)
  mkdirSync('.cache', { recursive: true })
  writeFileSync(kept, JSON.stringify({ types, reading }))
  return reading
}

export function replyShapes(): Plugin {
  let reading: Promise<Reading> | undefined
  const known = () => (reading ??= read())
  return {
    name: 'reply-shapes',
    enforce: 'pre',
    resolveId: (id) => (id.startsWith('virtual:shapes') || id === allReplies ? `\0${id}` : undefined),
    async load(id) {
      if (id === `\0${allReplies}`) return (await known()).replies
      return id.startsWith('\0virtual:shapes') ? (await known()).modules[id.slice(1)] : undefined
    },
    async transform(code, id) {
      if (!id.startsWith(folder)) return undefined
      const { shapes, replies } = (await known()).catalogues[id] ?? {}
      if (!replies?.length) return undefined
      const out = replies.reduceRight((text, [at, more]) => text.slice(0, at) + more + text.slice(at), code)
      return { code: `${out}\n${shapes}`, map: null }
    },
    // Other catalogues may rely on the type that has changed.
    handleHotUpdate({ file, server }) {
      if (!file.startsWith(folder)) return
      reading = undefined
      server.moduleGraph.invalidateAll()
    },
  }
}
