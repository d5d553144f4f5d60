// The host that app packages are downloaded from.
import { Hono } from 'hono'
import { packageFile, release } from '../content/upgrades'
import type { World } from '../core/world'

export default (world: World) =>
  new Hono()
    .get('/packages/:name', (http) => {
      const file = packageFile(world, http.req.param('name'))
      return file ? http.body(Buffer.from(file), 200, { 'Content-Type': 'application/octet-stream' }) : http.notFound()
    })
    .post('/control/release', async (http) => {
      release(world, await http.req.json())
      return http.json({})
    })
