export type OptionRight = 'C' | 'P';

interface ContractName {
  /** As the exchange writes it; empty where the code names none. */
  readonly product: string;
  /** YYMM, at CZCE YMM; `formatYYYYMM` makes both comparable. Empty where the code names none. */
  readonly month: string;
}

export type InstrumentId = ContractName &
  (
    | { readonly kind: 'future' | 'fund' | 'unknown' }
    | { readonly kind: 'option'; readonly right: OptionRight; readonly strike: string }
    | { readonly kind: 'combination'; readonly leg1: string; readonly leg2: string }
  );

/** rb2610, SR609; L2610F settles at the month's average price. */
const FUTURE = /^([A-Z]+)(\d{3,4})F?$/i;
/** m2609-C-3000, IO2609-P-4000, m2609-MS-C-3000 */
const DASHED_OPTION = /^([A-Z]*)(\d*)[^\s&]*-([CP])-(\d+(?:\.\d+)?)$/i;
/** SR609C5600, cu2609P70000, SR609MSC5600, 5100502609C3.5 */
const COMPACT_OPTION = /^([A-Z]+|\d{6})(\d{3,4})(?:MS)?([CP])(\d+(?:\.\d+)?)$/i;
/** SPD CY611&CY612 */
const COMBINATION = /^(?:SPD|IPS|SPC|SP) ([^\s&]+)&([^\s&]+)$/;
const FUND = /^\d{6}$/;

/** What a contract's code, as trading fronts and exchanges write it, says about the contract. */
export function parseInstrumentId(instrumentId: string): InstrumentId {
  const future = FUTURE.exec(instrumentId);
  if (future) return { kind: 'future', product: future[1]!, month: future[2]! };
  const option = DASHED_OPTION.exec(instrumentId) ?? COMPACT_OPTION.exec(instrumentId);
  if (option) {
    const [, product = '', month = '', right, strike = ''] = option;
    return { kind: 'option', product, month, right: right?.toUpperCase() === 'C' ? 'C' : 'P', strike };
  }
  const combination = COMBINATION.exec(instrumentId);
  if (combination) {
    const [, leg1 = '', leg2 = ''] = combination;
    return { kind: 'combination', product: '', month: '', leg1, leg2 };
  }
  return FUND.test(instrumentId)
    ? { kind: 'fund', product: instrumentId, month: '' }
    : { kind: 'unknown', product: '', month: '' };
}

/** The letters that any code begins with: "cu" of cu2509C70000. */
export function getProductFromInstrument(instrumentId: string): string {
  return /^[A-Z]+/i.exec(instrumentId)?.[0] ?? '';
}

export interface OptionInstrumentParts {
  readonly right: OptionRight;
  readonly strike: string;
}

/** Right and strike of an option's code; null for every other one. */
export function parseOptionInstrumentParts(
  instrumentId: string | null | undefined,
): OptionInstrumentParts | null {
  const id = parseInstrumentId(instrumentId?.trim() ?? '');
  return id.kind === 'option' ? { right: id.right, strike: id.strike } : null;
}

/**
 * m2609-MS-C-3000, SR609MSC5600: month and strike are those of another option, which ends months later and costs more.
 * What is known by month and strike alone is not about this one.
 */
export const isShortSeriesOption = (instrumentId: string): boolean => /[\d-]MS-?[CP]-?\d/i.test(instrumentId);

export function isLikelyOptionInstrumentId(instrumentId: string | null | undefined): boolean {
  return parseOptionInstrumentParts(instrumentId) !== null;
}
