const names = ['周一', '周二', '周三', '周四', '周五', '周六', '周日']

/** "周一至周三、周五" for the days 1, 2, 3 and 5. */
export function formatOpenDays(days: readonly number[]) {
  const runs: number[][] = []
  for (const day of [...new Set(days)].sort()) {
    const run = runs.at(-1)
    if (run?.at(-1) === day - 1) run.push(day)
    else runs.push([day])
  }
  return runs.map((run) => [...new Set([run[0]!, run.at(-1)!])].map((day) => names[day - 1]).join('至')).join('、')
}
