// Rules as the pages write them, and a form that follows them while somebody types.
import { createApp, h, nextTick, reactive, ref } from 'vue'
import { expect, test, vi } from 'vitest'
import { emit } from '@/platform/events'
import { pageKey, type Page } from '@/platform/pages'
import { wait } from '@/platform/wait'
import { moneyText } from '../checks'
import ComForm from './index.vue'
import { brokenRule, type FieldRule } from './rules'

test.each<[rule: FieldRule, value: unknown, message: string | undefined]>([
  [{ required: true, message: '必填' }, '  ', '必填'],
  [{ required: true, message: '必填' }, [], '必填'],
  [{ required: true, message: '必填' }, 0, undefined],
  [{ pattern: /^1\d{10}$/, message: '号码不对' }, '', undefined],
  [{ pattern: /^1\d{10}$/, message: '号码不对' }, '1380000', '号码不对'],
  [{ pattern: /^\d+$/g, transform: (value: number) => String(value * 2) }, 3, undefined],
  [{ min: 2, max: 4, message: '长度不对' }, '一', '长度不对'],
  [{ type: 'number', message: '不是数字' }, '12a', '不是数字'],
  [{ validator: (_rule, value, done) => done(value === 'a' ? undefined : new Error('要 a')) }, 'b', '要 a'],
  [{ message: '要 a', validator: (rule, value, done) => done(value === 'a' ? undefined : rule) }, 'b', '要 a'],
  [{ validator: (_rule, _value, done) => done() }, 'b', undefined],
])('rule %#', async (rule, value, message) => {
  expect(await brokenRule(rule, value)).toBe(message)
})

test('the form checks while typing, hides passwords and keeps what was typed', async () => {
  document.body.innerHTML = '<div id="app"></div>'
  const record = reactive<Record<string, unknown>>({ mobile: '', password: '', address: [], kind: '' })
  const code = reactive({ showSuffix: true, suffixText: '获取验证码' as string | number })
  const form = ref<InstanceType<typeof ComForm>>()
  const app = createApp(() =>
    h(ComForm, {
      ref: form,
      formData: record,
      formDesc: [
        { name: 'mobile', label: '手机号', attr: { type: 'number', placeholder: '手机号', suffixConfig: code } },
        {
          name: 'password',
          label: '密码',
          attr: { placeholder: '密码', suffixConfig: { showSuffix: true, suffixIcon: true, suffixText: '看' } },
        },
        { name: 'address', type: 'picker', label: '地区' },
        { name: 'kind', type: 'choice', label: '类型', attr: { options: [{ text: '旗舰店', value: 1 }] } },
      ],
      formRules: {
        mobile: [
          { required: true, message: '手机号不能为空', trigger: 'blur' },
          { pattern: /^1\d{10}$/, message: '号码不对', trigger: ['change'] },
        ],
        address: [{ required: true, message: '地区不能为空' }],
        kind: [{ required: true, message: '类型不能为空', trigger: 'change' }],
      },
    }),
  )
  app.provide(pageKey, { onTop: ref(true) } as unknown as Page)
  app.mount('#app')
  const text = () => document.body.textContent
  const field = (name: string) => document.querySelector<HTMLInputElement>(`input[placeholder=${name}]`)!
  const type = (name: string, value: string) => {
    field(name).value = value
    field(name).dispatchEvent(new Event('input'))
  }

  type('手机号', '138')
  await vi.waitFor(() => expect(text()).toContain('号码不对'))
  type('手机号', '13800000001')
  await vi.waitFor(() => expect(text()).not.toContain('号码不对'))

  type('密码', 'abc123')
  expect(field('密码').type).toBe('password')
  document.querySelector<HTMLElement>('[aria-label=显示密码]')!.click()
  code.suffixText = 59
  await nextTick()
  expect(field('密码').type).toBe('text')
  expect(text()).toContain('59')

  await expect(form.value!.validate()).rejects.toMatchObject({ message: '地区不能为空' })
  expect(text()).toContain('地区不能为空')
  expect(record).toMatchObject({ mobile: '13800000001', password: 'abc123' })

  emit('location_show', {
    data: {
      province: '广东省',
      province_code: '44',
      city: '深圳市',
      city_code: '4403',
      area: '南山区',
      area_code: '440305',
    },
  })
  await nextTick()
  expect(text()).toContain('广东省深圳市南山区')
  expect(text()).toContain('类型不能为空')
  document.querySelector<HTMLElement>('[aria-pressed=false]')!.click()
  await vi.waitFor(() => expect(text()).not.toContain('类型不能为空'))
  await expect(form.value!.form.validate()).resolves.toBe(true)
  app.unmount()
})

test('a loaded text stays whole, however long, and can only get shorter', async () => {
  document.body.innerHTML = '<div id="app"></div>'
  const record = reactive<Record<string, unknown>>({ name: '', price: '' })
  const app = createApp(() =>
    h(ComForm, {
      formData: record,
      formDesc: [
        { name: 'name', attr: { placeholder: '名称', maxlength: 4 } },
        { name: 'price', attr: { allow: moneyText } },
      ],
    }),
  )
  app.mount('#app')
  const loaded = { name: '老街坊肠粉王', price: '12.345' }
  Object.assign(record, loaded)
  await nextTick()
  expect(record).toEqual(loaded)
  expect(document.body.textContent).toContain('最多4个字')

  const type = async (text: string) => {
    const input = document.querySelector<HTMLInputElement>('input[placeholder=名称]')!
    input.value = text
    input.dispatchEvent(new Event('input'))
    await nextTick()
    return record.name
  }
  expect(await type('老街坊肠粉王家')).toBe('老街坊肠粉王')
  expect(await type('老街坊肠粉')).toBe('老街坊肠粉')
  expect(await type('肠粉王')).toBe('肠粉王')
  expect(document.body.textContent).not.toContain('最多4个字')
  expect(await type('老街肠粉王')).toBe('老街肠粉')
  app.unmount()
})

test.each([
  [11, '+86 139 1234 5678', '13912345678'],
  [11, '86 139-1234-5678', '13912345678'],
  [19, '6222 0212 3456 7890 123', '6222021234567890123'],
])('a number of %i digits is whole when it is pasted as %s', async (maxlength, pasted, number) => {
  document.body.innerHTML = '<div id="app"></div>'
  const record = reactive({ number: '' })
  const formDesc = [{ name: 'number', attr: { type: 'number', maxlength } }]
  const app = createApp(() => h(ComForm, { formData: record, formDesc }))
  app.mount('#app')
  // Vue drops what happens in the moment of mounting.
  await wait(5)
  const input = document.querySelector('input')!
  input.value = pasted
  input.dispatchEvent(new Event('input', { bubbles: true }))
  await nextTick()
  expect(record.number).toBe(number)
  app.unmount()
})
