import { isFiniteNumber } from '@/shared-core/format/numbers';
import { seriesBaseName } from '../smile/strike-open-interest';

/** An option by what is written on a chart. */
export interface OptionSeriesRef {
  readonly product: string;
  readonly exp: string;
  readonly right: 'C' | 'P';
  readonly strike: string;
}

export interface OptionContext {
  readonly product: string;
  readonly expiry: string;
}

export interface ClickedItem {
  readonly seriesName?: string;
  readonly value?: unknown;
}

const OPEN_INTEREST_SERIES_PATTERN = /^strike_(?:oid|poi|oi)_([cp])$/;

/** The option whose open interest was clicked; null for everything else on a smile. */
export function parseOpenInterestClickParams(
  { seriesName, value }: ClickedItem,
  { product, expiry }: OptionContext,
): OptionSeriesRef | null {
  const side = OPEN_INTEREST_SERIES_PATTERN.exec(seriesBaseName(seriesName))?.[1];
  const strike: unknown = Array.isArray(value) ? value[0] : undefined;
  if (!side || !isFiniteNumber(strike)) return null;
  return { product, exp: expiry, right: side === 'c' ? 'C' : 'P', strike: String(strike) };
}
