import type { Instrument, Product } from '@/ctp-trading/records/catalog';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { indexInstruments, indexProducts } from '@/shared-core/instruments/catalogue-index';
import { cachedPositionRealtimePnl } from '../../../../shared/trading/positions/realtime-pnl';
import { type PositionTableRow, positionsIn } from './position-groups';
import type { PositionRow } from './position-row';

const LIVE_FIELDS = [
  'positionProfit',
  'floatingProfit',
  'floatingRatio',
  'counterProfit',
  'marketValue',
] as const;
export type LiveField = (typeof LIVE_FIELDS)[number];

export const isLiveField = (id: string | undefined): id is LiveField =>
  LIVE_FIELDS.some((field) => field === id);

/** What a position is worth at this moment; null where no price tells. */
export type LiveFigures = Readonly<Record<LiveField, number | null>>;

export interface Market {
  readonly instruments: readonly Instrument[];
  readonly products: readonly Product[];
  readonly getLatest: (instrumentId: string) => MarketTick | undefined;
}

function readPosition(row: PositionRow, { instruments, products, getLatest }: Market): LiveFigures {
  const quotes = { [row.instrumentId]: getLatest(row.instrumentId) };
  const pnl = cachedPositionRealtimePnl(row, quotes, indexInstruments(instruments), indexProducts(products));
  const { positionMarketValue: value } = pnl;
  return { ...pnl, marketValue: value === null ? null : value * row.marketValueSign };
}

/** The sum of what is known; null where nothing is. */
export function sumKnown(values: readonly (number | null)[]): number | null {
  const known = values.filter((value) => value !== null);
  return known.length > 0 ? known.reduce((sum, value) => sum + value, 0) : null;
}

/** The figures of one position, or of several together. */
export function readLiveFigures(rows: readonly PositionRow[], market: Market): LiveFigures {
  const [first] = rows;
  if (first && rows.length === 1) return readPosition(first, market);
  const figures = rows.map((row) => readPosition(row, market));
  const sum = (field: LiveField) => sumKnown(figures.map((figure) => figure[field]));
  const floatingProfit = sum('floatingProfit');
  const cost = rows.reduce(
    (total, { openCost }, index) => (figures[index]?.floatingProfit == null ? total : total + openCost),
    0,
  );
  return {
    positionProfit: sum('positionProfit') ?? 0,
    floatingProfit,
    floatingRatio: floatingProfit === null || cost <= 0 ? null : floatingProfit / cost,
    counterProfit: sum('counterProfit'),
    marketValue: sum('marketValue'),
  };
}

export const readRowFigure = (row: PositionTableRow, field: LiveField, market: Market): number | null =>
  readLiveFigures(positionsIn(row), market)[field];
