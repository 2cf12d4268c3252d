import { CFFEX_OPTION_PRODUCT_CODES } from '@/ctp-trading/orders/product-props';
import { isOptionInstrument, productFromInstrumentId } from '@/ctp-trading/orders/volume-limit';
import type { Instrument } from '@/ctp-trading/records/catalog';
import { closeFrozenVolume } from '@/ctp-trading/records/position';
import { normalizeCode } from '@/ctp-trading/vocabulary/parse';
import type { PositionRow } from './model/position-row';

export const NOT_TRADING = '合约当前不可交易';

/** Options on indexes are settled by the exchange itself. */
export function isCffexNonExercisableOptionInstrument(
  instrument: Pick<Instrument, 'exchangeId' | 'productId'> | undefined,
  instrumentId: string,
  exchangeId?: string,
): boolean {
  const product = normalizeCode(instrument?.productId) || productFromInstrumentId(instrumentId);
  const exchange = normalizeCode(exchangeId) || normalizeCode(instrument?.exchangeId);
  return exchange === 'CFFEX' && CFFEX_OPTION_PRODUCT_CODES.has(product);
}

export interface RowRefusals {
  readonly close?: string;
  readonly reverse?: string;
  /** Null where there is nothing to exercise. */
  readonly exercise?: string | null;
}

/** Why an action of the row is not to be had; absent when it is. What only a plan can tell stands in its dialog. */
export function findRowRefusals(row: PositionRow, instrument: Instrument | undefined): RowRefusals {
  const close = instrument?.isTrading ? undefined : NOT_TRADING;
  const frozen = closeFrozenVolume(row) > 0 ? '存在平仓冻结量，请先处理现有委托' : undefined;
  return { close, reverse: close ?? frozen, exercise: findExerciseRefusal(row, instrument, close) };
}

function findExerciseRefusal(
  row: PositionRow,
  instrument: Instrument | undefined,
  close: string | undefined,
): string | null | undefined {
  const { instrumentId, exchangeId, posDirection } = row;
  if (!isOptionInstrument(instrumentId, instrument)) return null;
  if (close) return close;
  if (posDirection === 'SHORT') return '期权卖方不能申报行权';
  return isCffexNonExercisableOptionInstrument(instrument, instrumentId, exchangeId)
    ? '中金所期权到期自动行权，无需申报'
    : undefined;
}
