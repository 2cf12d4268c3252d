import { isFiniteNumber } from '@/shared-core/format/numbers';
import { TODAY_VOLATILITY } from '../../market-parts/smile/smile-looks';
import { getStrikeOpenInterestSeriesBaseName } from '../../market-parts/smile/strike-open-interest';
import type { OptionLegClick } from '../legs/picked-legs';
import type { OptionType } from '../model/chain-model';
import { IV_SERIES, type IvPoint, quoteOf, type SmileRow } from './iv-points';

/** What the chart kit tells of a click or of the item under the pointer. */
export interface SmileItem {
  readonly seriesName?: string;
  readonly value?: unknown;
  readonly data?: unknown;
}

export type SmileClick =
  | { readonly kind: 'option'; readonly selection: OptionLegClick }
  | {
      readonly kind: 'openInterest';
      /** Empty where the option is not listed. */
      readonly instrumentId: string;
      readonly optionType: OptionType;
      readonly strike: number;
    }
  | { readonly kind: 'curve'; readonly strike: number };

export const readIvPoint = ({ seriesName, data }: SmileItem): IvPoint | null =>
  IV_SERIES.some(({ name }) => name === seriesName) ? (data as IvPoint) : null;

export function resolveSmileClick(item: SmileItem, rows: readonly SmileRow[]): SmileClick | null {
  const point = readIvPoint(item);
  if (point) {
    const { strike, optionType, priceType } = point;
    const row = rows.find((one) => one.strike === strike);
    const quote = row && quoteOf(row, optionType);
    return quote ? { kind: 'option', selection: { columnKey: priceType, optionType, quote, strike } } : null;
  }
  const strike: unknown = Array.isArray(item.value) ? item.value[0] : undefined;
  if (!isFiniteNumber(strike)) return null;
  if (item.seriesName === TODAY_VOLATILITY) return { kind: 'curve', strike };
  const interest = getStrikeOpenInterestSeriesBaseName(item.seriesName);
  if (!interest) return null;
  const optionType = interest.endsWith('_c') ? 'C' : 'P';
  const row = rows.find((one) => one.strike === strike);
  const instrumentId = (row && quoteOf(row, optionType)?.contract_code.trim()) ?? '';
  return { kind: 'openInterest', instrumentId, optionType, strike };
}
