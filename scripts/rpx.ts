// PostCSS step: design units. 750rpx span the screen, whatever its width; other lengths are multiples of --rpx.
import type { PluginCreator } from 'postcss'

const rpx: PluginCreator<void> = () => ({
  postcssPlugin: 'rpx',
  Declaration(declaration) {
    if (!declaration.value.includes('rpx')) return
    declaration.value = declaration.value.replace(/(-?\d*\.?\d+)rpx\b/g, (_, units: string) =>
      +units === 0 ? '0px' : +units === 750 ? 'var(--screen)' : `calc(${units} * var(--rpx))`,
    )
  },
})
rpx.postcss = true

export default rpx
