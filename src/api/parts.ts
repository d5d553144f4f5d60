/** What a record really says. Servers also write null for what there isn't, and that would take the place of a default. */
export const partsOf = <Data extends object>(record: Data | null | undefined) =>
  Object.fromEntries(Object.entries(record ?? {}).filter(([, part]) => part !== null)) as {
    [Name in keyof Data]?: NonNullable<Data[Name]>
  }
