// Fonts come with the app. Vant names a foreign site as a second source of its icons; no phone is to ask there.
import type { Plugin } from 'postcss'

export default (): Plugin => ({
  postcssPlugin: 'own-fonts',
  Declaration: {
    src(declaration) {
      declaration.value = declaration.value.replace(/,\s*url\((?:https?:)?\/\/[^)]*\)\s*format\([^)]*\)/g, '')
    },
  },
})
