const UNITS = [
  [1e9, 'B'],
  [1e6, 'M'],
  [1e3, 'K'],
] as const;

/** 1234 → "1.234K". What is no number stays as it is. */
export function formatBigNumber(value: string | number): string {
  const number = typeof value === 'string' && value.trim() === '' ? Number.NaN : Number(value);
  const size = Math.abs(number);
  const unit = UNITS.find(([least]) => size >= least);
  if (!unit || !Number.isFinite(number)) return String(value);
  return `${number < 0 ? '-' : ''}${Number((size / unit[0]).toFixed(3))}${unit[1]}`;
}

/** "1234567.891" → "1,234,567.891" */
export function formatThousands(value: string | number, sign: string): string {
  const text = String(value);
  // Most prices have nothing to group.
  if (sign === '' || text.length < 4) return text;
  const [integer = '', ...fraction] = text.split('.');
  return [integer.replace(/(\d)(?=(\d{3})+$)/g, (digit) => digit + sign), ...fraction].join('.');
}

/** "0.00001234" → "0.0{4}1234": a long run of zeros after the point is told by its length. */
export function formatFoldDecimal(value: string | number, threshold: number): string {
  const text = String(value);
  const zeros = /\.(0+)[1-9]\d*$/.exec(text);
  if (!zeros?.[1] || zeros[1].length < threshold) return text;
  const start = zeros.index + 1;
  return `${text.slice(0, start)}0{${zeros[1].length}}${text.slice(start + zeros[1].length)}`;
}

export const formatPrecision = (value: number | string, precision = 2): string => {
  const number = Number(value);
  return Number.isFinite(number) ? number.toFixed(precision) : String(value);
};
