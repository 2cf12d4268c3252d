import type { OptionRight } from './instrument-id';

export interface OptionInfo {
  productCode: string;
  /** YYYYMM, or YYYYMMDD for the colon form */
  expiration: string;
  optionType: OptionRight;
  strikePrice: string;
  format: 'future' | 'fund' | 'new';
}

/** M2509C3000 · 5100502506C3000 · M:250915:C:3000 */
const OPTION_FORMS = [
  ['future', /^([A-Z]+)(\d{4})([CP])([\d.]+)$/],
  ['fund', /^(\d+)(\d{4})([CP])([\d.]+)$/],
  ['new', /^([^:]+):(\d{6}):([CP]):([\d.]+)$/],
] as const;

export function parseOptionInfo(symbol: string): OptionInfo | null {
  for (const [format, pattern] of OPTION_FORMS) {
    const match = pattern.exec(symbol);
    if (!match) continue;
    const [, productCode = '', expiry = '', optionType, strikePrice = ''] = match;
    const right = optionType === 'C' ? 'C' : 'P';
    return { productCode, expiration: `20${expiry}`, optionType: right, strikePrice, format };
  }
  return null;
}

export function isOption(symbol: string): boolean {
  return parseOptionInfo(symbol) !== null;
}

export function getOptionTypeDescription(right: string): string {
  return right === 'C' ? '看涨期权(Call)' : '看跌期权(Put)';
}
