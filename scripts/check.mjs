// Every check of the project. The tests come one kind after the other: they measure nothing, but wait for things to happen in time.
import { spawn } from 'node:child_process'

function run(name) {
  const started = Date.now()
  return new Promise((resolve) => {
    let output = ''
    const child = spawn('npm', ['run', '--silent', name], {
      shell: process.platform === 'win32',
      env: { ...process.env, FORCE_COLOR: '0' },
    })
    for (const stream of [child.stdout, child.stderr])
      stream.on('data', (text) => {
        output += text
      })
    child.on('close', (code) => {
      console.log(`\n── ${name}: ${code ? 'failed' : 'passed'} in ${Math.round((Date.now() - started) / 1000)} s`)
      console.log(
        output
          .trimEnd()
          .split('\n')
          .slice(code ? -200 : -6)
          .join('\n'),
      )
      resolve(code === 0)
    })
  })
}

const results = await Promise.all(['build', 'types', 'lint', 'format:check', 'unused', 'check:phones'].map(run))
results.push(await run('test'), results[0] && (await run('e2e')))
const passed = results.filter(Boolean).length
console.log(`\nchecks: ${passed} passed, ${results.length - passed} failed`)
process.exit(passed === results.length ? 0 : 1)
