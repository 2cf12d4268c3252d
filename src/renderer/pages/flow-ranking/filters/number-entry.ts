import { withDecimalPoint } from '@/shared-core/format/numbers';
import type { OptionFieldConfig } from './option-fields';

function cleanDecimal(text: string, places: number): string {
  const characters = text.replace(/[^\d.-]/g, '');
  const [whole = '', ...decimals] = characters.split('.');
  const number = decimals.length > 0 ? `${whole}.${decimals.join('')}` : whole;
  const unsigned = number.replaceAll('-', '');
  const point = unsigned.indexOf('.');
  const cut = point < 0 ? unsigned : unsigned.slice(0, point + 1 + places);
  return number.startsWith('-') ? `-${cut}` : cut;
}

/** What a field keeps of a text that was typed or pasted into it. */
export function validateInput(text: string, config: OptionFieldConfig): string {
  if (config.type === 'select') return text;
  if (text.length > config.maxLength) return text.slice(0, config.maxLength);
  if (config.inputType === 'integer') return /^-?\d*$/.test(text) ? text : text.replace(/[^\d-]/g, '');
  return config.inputType === 'decimal' ? cleanDecimal(withDecimalPoint(text), config.decimalPlaces) : text;
}

/** Whether a bound that was typed can be one. */
export function validateRange(text: string, config: OptionFieldConfig): boolean {
  if (text === '' || config.type !== 'range') return true;
  const number = Number(text);
  return number >= config.min && number <= config.max;
}

/** A number beyond the limits becomes the limit; what is no number is left to the user. */
export function withinLimits(text: string, config: OptionFieldConfig): string {
  if (config.type !== 'range' || validateRange(text, config)) return text;
  const number = Number(text);
  if (Number.isNaN(number)) return text;
  return String(number < config.min ? config.min : config.max);
}
