import { calculateDTE } from '@/shared-core/instruments/days-to-expiry';
import { toTextOrNull } from '@/shared-core/records';

/** An unusual trade in an option, as the list of the service has it. Its rules may grow. */
export interface OptionFlowItem {
  /** Of the exchange, shown as it comes. */
  readonly time: string;
  /** OPT_DCE_M:202509:C:3000 */
  readonly instrument: string;
  /** YYYYMMDD */
  readonly exp_date?: string;
  readonly contract_code: string;
  readonly rule_id: string;
  readonly fill_type?: string;
  /** In percent, or such a text. */
  readonly pct_change?: number | string;
  readonly side: string;
  readonly window_volume?: number;
  /** Yuan. */
  readonly window_premium?: number;
  readonly price?: number;
  readonly ctn?: string;
  readonly open_interest?: number;
  /** Days to expiry when the alert arrived. */
  readonly dte?: number;
}

/** The same as it comes live. */
export interface OptionFlowPayload extends Omit<OptionFlowItem, 'time' | 'instrument' | 'ctn' | 'dte'> {
  readonly exch_time: string;
  readonly instr: string;
  readonly ctn?: string | number;
}

/** Everything that tells one alert from another: an option can raise several in a second. */
const keyOf = (time: string, alert: Pick<OptionFlowItem, KeyField>) =>
  [time, ...KEY_FIELDS.map((field) => alert[field] ?? '')].join('|');

const KEY_FIELDS = ['contract_code', 'rule_id', 'side', 'window_volume', 'price'] as const;
type KeyField = (typeof KEY_FIELDS)[number];

export const makeOptionFlowItemKey = (item: OptionFlowItem): string => keyOf(item.time, item);
export const makeOptionFlowDedupeKey = (payload: OptionFlowPayload): string =>
  keyOf(payload.exch_time, payload);

const hasDate = (time: string) => /^[\d-]*\d-\d/.test(time);

/**
 * Orders "MM-DD HH:mm:ss" texts, the latest first, also over the turn of the year. Clocks without a date tell no order:
 * evening and morning may be of one trading day.
 */
export function compareFlowTimes(a: string, b: string): number {
  if (!hasDate(a) || !hasDate(b)) return 0;
  const isYearBetween = Math.abs(Number(a.slice(0, 2)) - Number(b.slice(0, 2))) > 6;
  const order = a === b ? 0 : a > b ? -1 : 1;
  return isYearBetween ? -order : order;
}

/** Days to the nearest whole one, negative after the expiry; nothing for a date that can't be read. */
export function calculateOptionFlowDte(expDate: string | number | null | undefined): number | undefined {
  const days = Math.round(calculateDTE(toTextOrNull(expDate) ?? '', false));
  return Number.isNaN(days) ? undefined : days;
}

export const applyOptionFlowDte = (item: OptionFlowItem): OptionFlowItem => ({
  ...item,
  dte: calculateOptionFlowDte(item.exp_date),
});

export const adaptOptionFlowWsData = ({ exch_time, instr, ctn, ...rest }: OptionFlowPayload) =>
  applyOptionFlowDte({ ...rest, time: exch_time, instrument: instr, ctn: String(ctn ?? '') });

interface ParsedFlowInstrument {
  /** OPT_DCE_M */
  symbolId: string;
  exchange: string;
  product: string;
  exp: string;
  /** YYMM */
  expShort: string;
  right: string;
  strike: string;
}

export function parseOptionFlowInstrument(instrument: string): ParsedFlowInstrument | null {
  const [symbolId, exp, right, strike] = instrument.split(':');
  if (symbolId === undefined || exp === undefined || right === undefined || strike === undefined) return null;
  const pieces = symbolId.split('_');
  const [exchange = '', product = ''] =
    pieces.length >= 3 ? [pieces[1], pieces.slice(2).join('_')] : ['', pieces[1]];
  return {
    symbolId,
    exchange,
    product,
    exp,
    right,
    strike,
    expShort: exp.length === 6 ? exp.slice(2) : exp,
  };
}
