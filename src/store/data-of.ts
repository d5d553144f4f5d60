/** A store action that calls one operation and resolves with its data, which it may also keep. */
export const dataOf = <Values extends unknown[], Data>(
  operation: (...values: Values) => Promise<{ data: Data }>, keep?: (data: Data) => void,
) => async (...values: Values) => {
  const { data } = await operation(...values)
  keep?.(data)
  return data
}
