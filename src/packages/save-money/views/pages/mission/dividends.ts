// Amounts of dividends, which may be large or have many digits after the point.

/** 12345 → "1.23万", cut; "0.1234567" → "0.1{3}567", where the braces tell how many digits are left out. */
export function formatDividendNum(num: string | number) {
  if (Number(num) >= 10_000) return `${Math.floor(Number(num) / 100) / 100}万`
  const [whole, digits = ''] = String(num).split('.')
  return digits.length > 4 ? `${whole}.${digits[0]}{${digits.length - 4}}${digits.slice(-3)}` : num
}
