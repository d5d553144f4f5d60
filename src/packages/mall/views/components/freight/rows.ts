// The rows of a freight template: what sending costs somewhere, and where it costs nothing. They are written in the same sheet;
// here stands what differs.
import type { FreeFreight, FreightRate } from '@/api/mall/merchant-goods'
import type { Check } from '@/views/forms/checks'

type Amounts = Omit<FreightRate, 'city_id' | 'city_name'> & Omit<FreeFreight, 'city_id' | 'city_name'>
/** Each kind has its own amounts. Empty texts are still to be filled in. */
export type FreightRow = Pick<FreightRate, 'city_id' | 'city_name'> & Partial<Amounts>

export interface RowKind {
  title: string
  /** Of one row, and before its regions. */
  row: string
  regions: string
  add: string
  /** The first row holds for the whole country. */
  firstEverywhere: boolean
  amounts: readonly { model: keyof Amounts; label: string; holder: string }[]
  /** What must hold for a row before it can be kept. */
  checks: (row: FreightRow, at: number) => readonly Check[]
}

const filled = (amount: FreightRow['first']) => amount !== undefined && amount !== ''

export const rates: RowKind = {
  title: '配送区域及运费',
  row: '配送区域',
  regions: '配送区域',
  add: '添加配送区域及运费',
  firstEverywhere: true,
  amounts: [
    { model: 'first', label: '首件', holder: '请填写首件数量' },
    { model: 'first_price', label: '运费', holder: '请填写运费金额' },
    { model: 'continue', label: '续件', holder: '请填写续件数量' },
    { model: 'continue_price', label: '续费', holder: '请填写续费金额' },
  ],
  checks: (row, at) => [
    [filled(row.first), '请填写首件数量'],
    [Number(row.first) >= 1, '首件数量不能小于1'],
    [filled(row.first_price), '请填写首件金额'],
    [filled(row.continue), '请填写续件数量'],
    [filled(row.continue_price), '请填写续费金额'],
    [!at || row.city_id.length, '请填写配送区域'],
  ],
}

export const freeRows: RowKind = {
  title: '指定包邮区域',
  row: '新增包邮区域',
  regions: '选择地区',
  add: '添加指定包邮区域',
  firstEverywhere: false,
  amounts: [
    { model: 'number', label: '最低限购数', holder: '满多少件包邮' },
    { model: 'price', label: '最低购买金额', holder: '满多少元包邮' },
  ],
  checks: (row) => [
    [row.city_id.length, '请选择地区'],
    [filled(row.number), '请输入最低购买数量'],
    [filled(row.price), '请输入最低购买金额'],
  ],
}

export const blankRow = ({ amounts }: RowKind): FreightRow => ({
  city_id: [],
  city_name: [],
  ...Object.fromEntries(amounts.map(({ model }) => [model, ''])),
})

/** With the amounts as numbers, as they are sent. */
export const toSent = <Row extends FreightRow>({ amounts }: RowKind, row: FreightRow) =>
  ({ ...row, ...Object.fromEntries(amounts.map(({ model }) => [model, Number(row[model])])) }) as Row
