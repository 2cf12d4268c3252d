import { PRODUCT_CLASS } from '@/ctp-trading/records/catalog';
import { indexInstruments, indexProducts } from '@/shared-core/instruments/catalogue-index';
import { getProductFromInstrument } from '@/shared-core/instruments/instrument-id';
import { cachedPositionRealtimePnl } from '../../../shared/trading/positions/realtime-pnl';
import { pickVolumeMultiple } from '../../../shared/trading/positions/volume-multiple';
import { type Market, sumKnown } from '../positions/model/live-figures';
import { CASH_GREEKS, type CashGreek, type CashGreeks, calculatePositionCashGreeks } from './cash-greeks';
import type { GreeksByInstrument } from './greeks-merges';
import type { PositionRiskRow } from './risk-rows';

const RISK_FIELDS = ['positionProfit', ...CASH_GREEKS] as const;
export type RiskField = 'positionProfit' | CashGreek;

export const isRiskField = (id: string | undefined): id is RiskField =>
  RISK_FIELDS.some((field) => field === id);

export interface RiskMarket extends Market {
  readonly readGreeks: () => GreeksByInstrument;
}

export function readCashGreeks(row: PositionRiskRow, market: RiskMarket): CashGreeks {
  const { instrument, isOption } = row.context;
  const product = indexProducts(market.products).get(getProductFromInstrument(row.instrumentId));
  return calculatePositionCashGreeks({
    position: row,
    isOption,
    volumeMultiple: pickVolumeMultiple(instrument, product),
    isSpread: instrument?.productClass === PRODUCT_CLASS.combination,
    latestPrice: market.getLatest(row.instrumentId)?.lastPrice,
    snapshot: market.readGreeks().get(row.instrumentId),
  });
}

function readProfit(row: PositionRiskRow, { instruments, products, getLatest }: RiskMarket): number {
  const quotes = { [row.instrumentId]: getLatest(row.instrumentId) };
  return cachedPositionRealtimePnl(row, quotes, indexInstruments(instruments), indexProducts(products))
    .positionProfit;
}

/** The sum of what is known at this moment; null where nothing is. */
export const readRiskFigure = (
  rows: readonly PositionRiskRow[],
  field: RiskField,
  market: RiskMarket,
): number | null =>
  sumKnown(
    rows.map((row) =>
      field === 'positionProfit' ? readProfit(row, market) : readCashGreeks(row, market)[field],
    ),
  );
