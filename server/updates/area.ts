import { createHash } from 'node:crypto'
import type { Context } from 'hono'
import { z } from 'zod'
import { appVersion } from '@/core/appVersion'
import { nativeVersionSchema, storeVersionSchema } from '@/core/updates/check/launchCheck'
import { defineArea } from '../core/area'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/refusal'
import { zipOf } from './zip'

const webSchema = z.object({
  version: z.string(),
  changelog: z.string(),
  force_update: z.boolean(),
  force_from: z.string(),
})
const bundleSchema = z.object({
  version: z.string(),
  breaking: z.boolean(),
  /** The bundle's files by their path. */
  files: z.record(z.string(), z.string()),
})
const releasesSchema = z.object({
  web: webSchema,
  native: nativeVersionSchema,
  store: storeVersionSchema,
  /** The newest web bundle for the Android app; null while there is none but the shipped one. */
  bundle: bundleSchema.nullable(),
})

declare module '../core/state' {
  interface ServerState {
    updates: z.infer<typeof releasesSchema>
  }
}

const checkSchema = z.object({
  flavor: z.enum(['direct', 'bazaar', 'myket']),
  version_name: z.string(),
  version_build: z.string(),
  version_code: z.string().regex(/^\d+$/),
  device_id: z.string(),
  platform: z.string(),
})

const installed = { force_update: false, version_code: 205, version_name: appVersion, changelog: '' }
const sha256 = (content: string | Buffer) => createHash('sha256').update(content).digest('hex')

/** Tells the app which versions there are, and serves the files of the web bundles. */
export const updatesArea = defineArea({
  name: 'updates',
  sections: [],
  seed: () => ({
    web: { version: appVersion, changelog: '', force_update: false, force_from: '' },
    native: { ...installed, apk_url: '', sha256: '' },
    store: installed,
    bundle: null,
  }),
  routes: (routes, server) => {
    const releases = () => server.state.updates
    const files = () => releases().bundle?.files ?? {}

    routes.get('/app/web-version', c => c.json(releases().web))
    routes.get('/app/version', c => c.json(releases().native))
    routes.get('/app/store-version', c => c.json(releases().store))

    routes.post('/app/launch-check', async c => {
      const { flavor, version_name } = await readBody(c, checkSchema)
      const { bundle, native, store } = releases()
      return c.json({
        bundle: bundle ? offerOf(c, bundle) : { version: version_name },
        ...(flavor === 'direct' ? { native } : { store }),
      })
    })
    routes.get('/app/bundles/manifest.json', c => c.text(manifestOf(releases().bundle)))
    routes.get('/app/bundles/bundle.zip', c => c.body(new Uint8Array(zipOf(files()))))
    routes.get('/app/bundles/files/:hash', c => {
      const file = Object.values(files()).find(text => sha256(text) === c.req.param('hash'))
      if (file === undefined) throw new Refusal(404, 'NOT_FOUND')
      return c.text(file)
    })
  },
  control: (routes, server) => {
    routes.patch('/updates', async c => {
      const { web, native, store, bundle } = await readBody(
        c,
        z
          .object({
            web: webSchema.partial(),
            native: nativeVersionSchema.partial(),
            store: storeVersionSchema.partial(),
            bundle: bundleSchema.nullable(),
          })
          .partial(),
      )
      const { updates } = server.state
      Object.assign(updates.web, web)
      Object.assign(updates.native, native)
      Object.assign(updates.store, store)
      if (bundle !== undefined) updates.bundle = bundle
      return c.json(updates)
    })
  },
})

type Bundle = z.infer<typeof bundleSchema>

function offerOf(c: Context, bundle: Bundle) {
  const folder = `${new URL(c.req.url).origin}/api/v1/app/bundles`
  return {
    version: bundle.version,
    breaking: bundle.breaking,
    url: `${folder}/bundle.zip`,
    checksum: sha256(zipOf(bundle.files)),
    manifest_url: `${folder}/manifest.json`,
    manifest_sha256: sha256(manifestOf(bundle)),
    files_url: `${folder}/files`,
  }
}

function manifestOf(bundle: Bundle | null) {
  const files = Object.entries(bundle?.files ?? {}).map(([path, text]) => {
    const size = Buffer.byteLength(text)
    return { path, sha256: sha256(text), size, br: false, bytes: size }
  })
  return JSON.stringify({ format: 1, version: bundle?.version, files })
}
