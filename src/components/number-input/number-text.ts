import { withDecimalPoint } from '@/shared-core/format/numbers';

/** A number as a person writes it: never with an exponent. */
function toPlainText(value: number): string {
  const text = String(value);
  const [mantissa = '', exponent] = text.split('e');
  if (exponent === undefined) return text;

  const [whole = '', fraction = ''] = mantissa.replace('-', '').split('.');
  const digits = whole + fraction;
  const point = whole.length + Number(exponent);
  const unsigned =
    point <= 0 ? `0.${'0'.repeat(-point)}${digits}` : digits.slice(0, point).padEnd(point, '0');
  return value < 0 ? `-${unsigned}` : unsigned;
}

export function countDecimals(value: number): number {
  return toPlainText(value).split('.')[1]?.length ?? 0;
}

export function formatNumberInputValue(value: number, fractionDigits?: number): string {
  if (!Number.isFinite(value)) return '';
  return fractionDigits === undefined ? toPlainText(value) : value.toFixed(fractionDigits);
}

/** At rest a field shows every digit that an exchange quotes, but no residue of a binary fraction. */
export function restingNumberText(value: number, fractionDigits?: number): string {
  return formatNumberInputValue(
    fractionDigits === undefined ? Number(value.toFixed(8)) : value,
    fractionDigits,
  );
}

/** The number that a text stands for so far: "1." is 1, "-" is none yet. */
export function readNumberText(text: string): number | undefined {
  const number = Number.parseFloat(text);
  return Number.isNaN(number) ? undefined : number;
}

/** The text after an edit, or undefined for an edit that no number could come of. */
export function acceptNumberText(typed: string): string | undefined {
  const text = withDecimalPoint(typed);
  return /^-?\d*\.?\d*$/.test(text) ? text : undefined;
}

export type NumberRules = { min: number; max: number; step: number; fractionDigits: number | undefined };

export const clampNumber = (value: number, { min, max }: NumberRules) => Math.min(Math.max(value, min), max);

/** Keeps the residues of binary fractions out: 0.2 and a step of 0.1 make 0.3. */
function roundLike(value: number, like: number, { step, fractionDigits }: NumberRules): number {
  const precision = fractionDigits ?? Math.max(countDecimals(like), countDecimals(step));
  return Number(value.toFixed(Math.min(precision, 100)));
}

/** One step from a value. Each direction minds its own bound only: a step up never lifts a value to the minimum. */
export function stepNumber(current: number, direction: 1 | -1, rules: NumberRules): number {
  const next =
    direction > 0 ? Math.min(current + rules.step, rules.max) : Math.max(current - rules.step, rules.min);
  return roundLike(next, current, rules);
}

export function quickNumber(value: number, rules: NumberRules): number {
  const within = clampNumber(value, rules);
  return roundLike(within, within, rules);
}
