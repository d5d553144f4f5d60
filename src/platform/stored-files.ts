// Files beside `storage`, which takes texts only. Each lasts no longer than an entry there names its id. Where the device has no place
// for files, none is found again.
interface StoredFile {
  name: string
  type: string
  /** What a web view has stored as a file, it can't always read again. */
  bytes: ArrayBuffer
}

const answerTo = <Result>(request: IDBRequest<Result>) =>
  new Promise<Result>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })

/** Opened each time: an iPhone cuts the connection while the app lies behind. */
async function ask<Result>(question: (files: IDBObjectStore) => IDBRequest<Result>) {
  if (!globalThis.indexedDB) return undefined
  const opening = indexedDB.open('files')
  opening.onupgradeneeded = () => opening.result.createObjectStore('files')
  const database = await answerTo(opening)
  try {
    return await answerTo(question(database.transaction('files', 'readwrite').objectStore('files')))
  } finally {
    database.close()
  }
}

export const storedFiles = {
  async get(id: string) {
    const found = await ask<StoredFile | undefined>((files) => files.get(id))
    return found && new File([found.bytes], found.name, { type: found.type })
  },
  async set(id: string, file: File) {
    const stored: StoredFile = { name: file.name, type: file.type, bytes: await file.arrayBuffer() }
    await ask((files) => files.put(stored, id))
  },
  /** Removes these, and what no entry names any more. */
  async remove(...ids: string[]) {
    const all = ((await ask((files) => files.getAllKeys())) ?? []) as string[]
    const entries = JSON.stringify({ ...localStorage })
    for (const id of all) if (ids.includes(id) || !entries.includes(id)) await ask((files) => files.delete(id))
  },
}
