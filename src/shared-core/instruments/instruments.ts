import { extractProductUndFromSymbol } from './product-codes';

/** What is read of a saved strategy's leg: M:202509:C:3000 or M:202509 in `instr`. */
export interface InstrumentItem {
  instr?: string | null;
  symbol?: string | null;
}

export interface OptionInstrumentCode {
  productOpt: string;
  exp: string;
  right: string;
  strike: string;
}

interface OptionInstrument extends OptionInstrumentCode {
  type: 'option';
  productUnd: string;
}

interface FutureInstrument {
  type: 'future';
  productUnd: string;
  exp: string;
}

interface EtfInstrument {
  type: 'etf';
  productUnd: string;
}

export type ParsedInstrument = OptionInstrument | FutureInstrument | EtfInstrument;

/** An instrument as the series and price requests name it. */
export type InstrumentRequestEntry = Omit<OptionInstrument, 'productUnd'> | FutureInstrument | EtfInstrument;

const partsOf = (text: unknown) => (typeof text === 'string' ? text.split(':') : []);
const FUND_CODE = /^\d{6}$/;

export function parseOptionInstrumentString(text: unknown): OptionInstrumentCode | null {
  const [productOpt, exp, right, strike] = partsOf(text);
  return productOpt && exp && right && strike ? { productOpt, exp, right, strike } : null;
}

export function isOption(item: InstrumentItem): boolean {
  return partsOf(item.instr).length >= 4;
}

/** A leg in a fund may still carry the month of the options beside it: 510050:202506. */
export function parseETF(item: InstrumentItem): { productUnd: string } | null {
  if (isOption(item)) return null;
  const productUnd = partsOf(item.instr)[0] || partsOf(item.symbol)[0] || '';
  return FUND_CODE.test(productUnd) ? { productUnd } : null;
}

export function isFuture(item: InstrumentItem): boolean {
  return !isOption(item) && parseETF(item) === null;
}

export function parseOption(item: InstrumentItem): OptionInstrument | null {
  const code = isOption(item) ? parseOptionInstrumentString(item.instr) : null;
  return code && { type: 'option', ...code, productUnd: extractProductUndFromSymbol(item.symbol) };
}

export function parseFuture(item: InstrumentItem): FutureInstrument | null {
  if (!isFuture(item)) return null;
  const [product, month] = partsOf(item.instr);
  if (product && month) return { type: 'future', productUnd: product, exp: month };
  const [, letters, digits] = /^([A-Za-z]+)(\d+)$/.exec(item.symbol ?? '') ?? [];
  return letters && digits ? { type: 'future', productUnd: letters, exp: digits } : null;
}

export function parseInstrument(item: InstrumentItem): ParsedInstrument | null {
  const etf = parseETF(item);
  return etf ? { type: 'etf', ...etf } : (parseOption(item) ?? parseFuture(item));
}

/** The key by which an instrument's prices and profits are matched. */
export function instrumentKey(instrument: ParsedInstrument | InstrumentRequestEntry): string {
  if (instrument.type === 'etf') return `${instrument.productUnd}:`;
  if (instrument.type === 'future') return `${instrument.productUnd}:${instrument.exp}`;
  return [instrument.productOpt, instrument.exp, instrument.right, instrument.strike].join(':');
}

export function getKeyFromType(item: InstrumentItem | null | undefined, kind: string): string | null {
  if (!item) return null;
  const instrument = parseInstrument(item);
  const wanted = kind === 'option' || kind === 'etf' ? kind : 'future';
  return instrument?.type === wanted ? instrumentKey(instrument) : null;
}

/** The distinct instruments of the items, in their order. */
export function convertOrderItemsToInstruments(items: readonly InstrumentItem[]): InstrumentRequestEntry[] {
  const entries = new Map<string, InstrumentRequestEntry>();
  for (const item of items) {
    const instrument = parseInstrument(item);
    if (!instrument) continue;
    const identity = `${instrument.type}:${instrumentKey(instrument)}`;
    if (!entries.has(identity)) entries.set(identity, toRequestEntry(instrument));
  }
  return [...entries.values()];
}

function toRequestEntry(instrument: ParsedInstrument): InstrumentRequestEntry {
  if (instrument.type !== 'option') return instrument;
  const { productUnd: _, ...entry } = instrument;
  return entry;
}
