import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'

/** What a layer must not know: everything above it. Whoever needs it the other way round takes an event or an argument. */
const above = {
  platform: ['@/infrastructure', '@/api', '@/store', '@/views', '@/social', '@/packages'],
  'infrastructure/request': ['@/infrastructure/utils', '@/api', '@/store', '@/views', '@/social', '@/packages'],
  api: ['@/infrastructure/utils', '@/store', '@/views', '@/social', '@/packages'],
  'infrastructure/utils': ['@/views', '@/social', '@/packages'],
  store: ['@/views', '@/social', '@/packages'],
  views: ['@/social', '@/packages'],
  social: ['@/packages'],
  packages: ['@/social'],
}
/** The shell sits on top; only its tables are everybody's. */
const shell = ['@/app/*', '!@/app/settings', '!@/app/page-table']
/** These two speak of the catalogues' records, so they are not for what the catalogues stand on. */
const records = ['!@/app/storage-keys', '!@/app/events']
const belowRecords = ['platform', 'infrastructure/request', 'api']

/** In scripts, and in the texts and bindings of templates. */
const bareSign = [
  'Literal[value=/[¥￥]/]',
  'TemplateElement[value.raw=/[¥￥]/]',
  ':matches(VText, VLiteral)[value=/[¥￥]/]',
].map((selector) => ({
  selector,
  message: 'Amounts are written by money() of utils/numbers.ts or <goods-price>; the sign alone is yuan.',
}))

/** It calls its listener without the event, so a modifier would fail there, and the tap go on to what lies below. */
const actionModifier = {
  selector: 'VElement[name="action-button"] > VStartTag > VAttribute[key.modifiers.length>0]',
  message: 'An action-button hands on no event: put @click.stop on an element around it.',
}

export default [
  { ignores: ['dist', 'node_modules', 'android', 'ios', '.cache'] },
  ...ts.configs.recommended,
  ...vue.configs['flat/recommended'],
  // The formatter sees to that.
  vue.configs['no-layout-rules'],
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: ts.parser } },
    rules: {
      'vue/attributes-order': 'off',
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      // Pages of every area rely on the names as they are.
      'vue/prop-name-casing': 'off',
      // Only the component that cleans its text may draw HTML.
      'vue/no-v-html': 'error',
      'vue/no-restricted-html-elements': [
        'error',
        { element: 'main', message: 'The frame around every page is the main already: <div class="main">.' },
      ],
    },
  },
  {
    rules: {
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_' }],
      // Tables that their users fill.
      '@typescript-eslint/no-empty-object-type': ['error', { allowInterfaces: 'always' }],
    },
  },
  {
    files: ['src/**'],
    ignores: ['src/store/define-store.ts'],
    rules: {
      'no-restricted-imports': [
        'error',
        {
          paths: [
            {
              name: 'pinia',
              importNames: ['defineStore'],
              message: 'Take the one of store/define-store.ts: it begins anew with the next user.',
            },
          ],
        },
      ],
    },
  },
  {
    files: ['src/**'],
    ignores: ['src/infrastructure/utils/numbers.ts', 'src/views/goods/goods-price.vue', '**/*.test.ts'],
    rules: {
      'no-restricted-syntax': ['error', ...bareSign],
      'vue/no-restricted-syntax': ['error', ...bareSign, actionModifier],
    },
  },
  {
    files: ['**/*.test.ts'],
    rules: {
      'no-restricted-syntax': [
        'error',
        {
          selector: 'CallExpression[callee.object.name="vi"][callee.property.name="waitFor"][arguments.length>1]',
          message: 'How long a test waits stands in tests/setup.ts, for all of them.',
        },
      ],
    },
  },
  ...Object.entries(above).map(([layer, forbidden]) => ({
    files: [`src/${layer}/**`],
    ignores: ['**/*.test.ts'],
    rules: {
      '@typescript-eslint/no-restricted-imports': [
        'error',
        {
          patterns: [
            {
              group: forbidden.map((path) => `${path}/**`),
              allowTypeImports: false,
              message: 'This layer lies above yours, see ARCHITECTURE.md.',
            },
            {
              group: belowRecords.includes(layer) ? shell : [...shell, ...records],
              message: 'The shell sits on top; ask for what you need through the platform.',
            },
          ],
        },
      ],
    },
  })),
]
