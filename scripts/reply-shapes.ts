// Hands each operation of the catalogues the shape that its reply type promises, so that `fit` can make the reply fit it. A shape
// stands beside the type that it was read from, under its name with a "$":
//
//     interface Follow { user_id: number; signature?: string }         const $Follow = { user_id: 'n', 'signature?': 't' }
//     myFans: get<Follow[], PageQuery>('user/myFans')                  myFans: get<…>('user/myFans', undefined, [() => $Follow])
//
// `virtual:replies` has the shapes of all operations, for the sandbox.
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join, sep } from 'node:path'
import type ts from 'typescript'
import type { Plugin } from 'vite'

interface Catalogue {
  /** What the shapes of this file need from others. */
  imports: string[]
  shapes: string[]
  /** The shape of each operation's reply, with its place among the arguments. */
  replies: [at: number, text: string][]
}
interface Reading {
  catalogues: Record<string, Catalogue>
  operations: string
}

const folder = join(process.cwd(), 'src/api')
const virtual = 'virtual:replies'

const sourcesOf = () =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((name) => name.endsWith('.ts') && !name.endsWith('.test.ts'))
    .map((name) => join(folder, name))
    .sort()

async function readTypes(files: string[]): Promise<Reading> {
  const { default: ts } = await import('typescript')
  const { options } = ts.parseJsonConfigFileContent(
    ts.readConfigFile('tsconfig.json', ts.sys.readFile).config,
    { ...ts.sys, readDirectory: () => [] },
    process.cwd(),
  )
  const program = ts.createProgram(files, { ...options, types: [] })
  const types = program.getTypeChecker()
  const catalogues: Reading['catalogues'] = Object.fromEntries(
    files.map((file) => [file, { imports: [], shapes: [], replies: [] }]),
  )
  const names = new Map<ts.Type, { name: string; file: string }>()
  const operations: string[] = []

  /** Where a type without parameters was given its name. */
  function homeOf(type: ts.Type) {
    const symbol = type.aliasSymbol ?? type.symbol
    const isGeneric = type.aliasSymbol
      ? type.aliasTypeArguments?.length
      : ((type as ts.TypeReference).target ?? type) !== type
    const file = symbol?.declarations?.[0]?.getSourceFile().fileName
    return !isGeneric && !symbol?.name.startsWith('__') && file && file in catalogues
      ? { name: `$${symbol.name}`, file }
      : undefined
  }

  const nothing = ts.TypeFlags.Undefined | ts.TypeFlags.Null | ts.TypeFlags.Void
  const mayLack = (type: ts.Type) => type.isUnion() && type.types.some(({ flags }) => flags & nothing)

  function shapeOf(type: ts.Type, user: string): string {
    if (type.isUnion()) {
      const isEmpty = (one: ts.Type) =>
        one.flags & nothing ||
        (one.isStringLiteral() && !one.value) ||
        (types.isTupleType(one) && !types.getTypeArguments(one as ts.TypeReference).length)
      const parts = type.types.filter((one) => !isEmpty(one))
      // A number, or a word of its own such as "offline".
      const isWord = (one: ts.Type) =>
        one.isStringLiteral() && parts.some(({ flags }) => flags & ts.TypeFlags.NumberLike)
      const shapes = new Set(parts.filter((one) => !isWord(one)).map((one) => shapeOf(one, user)))
      return shapes.size === 1 ? [...shapes][0]! : '0'
    }
    if (type.flags & ts.TypeFlags.BooleanLike) return '"b"'
    if (type.flags & ts.TypeFlags.NumberLike) return '"n"'
    if (type.flags & ts.TypeFlags.StringLike) return '"t"'
    if (types.isArrayType(type)) return `[${shapeOf(types.getTypeArguments(type as ts.TypeReference)[0]!, user)}]`
    if (!(type.flags & (ts.TypeFlags.Object | ts.TypeFlags.Intersection)) || types.isTupleType(type)) return '0'

    const home = names.get(type) ?? homeOf(type)
    if (!home) return fieldsOf(type, user)
    if (!names.has(type)) {
      while ([...names.values()].some(({ name }) => name === home.name)) home.name += '_'
      names.set(type, home)
      catalogues[home.file]!.shapes.push(`export const ${home.name} = ${fieldsOf(type, home.file)}`)
    }
    if (home.file !== user) {
      const line = `import { ${home.name} } from ${JSON.stringify(home.file)}`
      if (!catalogues[user]!.imports.includes(line)) catalogues[user]!.imports.push(line)
    }
    return `() => ${home.name}`
  }

  function fieldsOf(type: ts.Type, user: string) {
    const anyName = types.getIndexInfosOfType(type)[0]
    if (anyName) return `{ "*": ${shapeOf(anyName.type, user)} }`
    const fields = types.getPropertiesOfType(type).flatMap((field) => {
      const its = types.getTypeOfSymbol(field)
      const shape = shapeOf(its, user)
      if (shape === '0') return []
      const may = (field.flags & ts.SymbolFlags.Optional || mayLack(its)) && shape !== '"n"'
      return `${JSON.stringify(may ? `${field.name}?` : field.name)}: ${shape}`
    })
    return `{ ${fields.join(', ')} }`
  }

  for (const file of files) {
    const server = file.startsWith(join(folder, 'mall') + sep) ? 'mall' : 'content'
    const visit = (node: ts.Node) => {
      ts.forEachChild(node, visit)
      if (!ts.isCallExpression(node) || !node.typeArguments) return
      const method = { get: 'GET', post: 'POST', put: 'PUT', remove: 'DELETE' }[node.expression.getText()]
      const [path] = node.arguments
      if (!method || !path) return
      const type = types.getTypeFromTypeNode(node.typeArguments[0]!)
      const whole = shapeOf(type, file)
      if (whole === '0') return
      const shape = mayLack(type) ? `{ "?": ${whole} }` : whole
      catalogues[file]!.replies.push([
        node.arguments.at(-1)!.getEnd(),
        `${node.arguments.length < 2 ? ', undefined' : ''}, ${shape}`,
      ])
      for (const [text] of path.getText().matchAll(/(['`])[^'`]+\1/g)) {
        const operation = text
          .slice(1, -1)
          .replace(/\?.*/, '')
          .replace(/\$\{[^}]+\}/g, ':')
        operations.push(`${JSON.stringify(`${server} ${method} ${operation}`)}: ${shape}`)
      }
    }
    visit(program.getSourceFile(file)!)
  }
  const all = Object.values(catalogues).flatMap(({ shapes }) => shapes)
  return { catalogues, operations: `${all.join('\n')}\nexport const replies = {\n${operations.join(',\n')}\n}` }
}

/** Reading the types takes a second, so what was read is kept for as long as they stay. */
async function read(): Promise<Reading> {
  const files = sourcesOf()
  const hash = createHash('sha256')
  for (const file of [...files, 'scripts/reply-shapes.ts', 'node_modules/typescript/package.json'])
    hash.update(file).update(readFileSync(file))
  const kept = join('.cache', `replies-${hash.digest('hex').slice(0, 16)}.json`)
  if (existsSync(kept)) return JSON.parse(readFileSync(kept, 'utf8')) as Reading
  const reading = await readTypes(files)
  mkdirSync('.cache', { recursive: true })
  writeFileSync(kept, JSON.stringify(reading))
  return reading
}

export function replyShapes(): Plugin {
  let reading: Promise<Reading> | undefined
  return {
    name: 'reply-shapes',
    enforce: 'pre',
    resolveId: (id) => (id === virtual ? `\0${virtual}` : undefined),
    load: async (id) => (id === `\0${virtual}` ? (await (reading ??= read())).operations : undefined),
    async transform(code, id) {
      if (!id.startsWith(folder)) return
      const catalogue = (await (reading ??= read())).catalogues[id]
      if (!catalogue?.shapes.length && !catalogue?.replies.length) return
      let out = code
      for (const [at, text] of catalogue.replies.toReversed()) out = out.slice(0, at) + text + out.slice(at)
      return { code: `${out}\n${[...catalogue.imports, ...catalogue.shapes].join('\n')}`, map: null }
    },
    // A type may have changed on which other catalogues rely.
    handleHotUpdate({ file, server }) {
      if (!file.startsWith(folder)) return
      reading = undefined
      server.moduleGraph.invalidateAll()
    },
  }
}
