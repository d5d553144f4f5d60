// PostCSS step: what the web views of older phones can't read is said a second time, in words that they know. So styles are written as for
// new ones. Which phones these are stands in src/app/older-engines.ts.
import { list, type AtRule, type Declaration, type Node, type PluginCreator, type Rule } from 'postcss'

const moves = /\b(?:translate|rotate|scale)\b/g

function inOlderWords({ prop, value }: Declaration) {
  // Before Chromium 104 only `transform` moves anything.
  if (['translate', 'rotate', 'scale'].includes(prop))
    return [{ prop: 'transform', value: value === 'none' ? value : `${prop}(${list.space(value).join(', ')})` }]
  if (prop.startsWith('transition') && value.search(moves) >= 0)
    return [{ prop, value: value.replace(moves, 'transform') }]
  // Before 98 no row had a height while it was out of sight.
  if (prop.startsWith('contain-intrinsic') && value.startsWith('auto '))
    return [
      { prop: 'contain-intrinsic-size', value: value.replace('auto', '1px') },
      { prop, value },
    ]
  return undefined
}

const isKeyframes = (node?: Node) => node?.type === 'atrule' && (node as AtRule).name === 'keyframes'

const olderEngines: PluginCreator<void> = () => ({
  postcssPlugin: 'older-engines',
  Once(root, { atRule }) {
    const blocks: (Rule | AtRule)[] = []
    root.walk((node) => {
      if (isKeyframes(node) || (node.type === 'rule' && !isKeyframes(node.parent))) blocks.push(node as Rule | AtRule)
    })
    for (const block of blocks) {
      const older = block.clone()
      let differs = false
      older.walkDecls((declaration) => {
        const said = inOlderWords(declaration)
        if (said) declaration.replaceWith(...said)
        // Keyframes replace those of the same name, rules only add to each other.
        else if (block.type === 'rule') declaration.remove()
        differs ||= Boolean(said)
      })
      if (differs) block.after(atRule({ name: 'supports', params: 'not (scale: 1)', nodes: [older] }))
    }
    root.walkDecls((declaration) => {
      // Chromium 105 and iOS 16 know how high a page is. For others page-frame.vue works it out.
      declaration.value = declaration.value.replace(/(-?[\d.]+)cqh\b/g, 'calc($1 * var(--cqh, 1cqh))')
      // Before Chromium 93 this is the one word that a row knows. Grids take it for the other.
      if (declaration.prop === 'justify-content' && declaration.value === 'end') declaration.value = 'flex-end'
    })
  },
})
olderEngines.postcss = true

export default olderEngines
