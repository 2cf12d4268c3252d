import type { Instrument, Product } from '@/ctp-trading/records/catalog';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import type { Position, Positions } from '@/ctp-trading/records/position';
import type { Direction } from '@/ctp-trading/vocabulary/directions';
import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import { hasSplitClose } from '@/ctp-trading/vocabulary/split-close';
import type { OpenCloseMode } from '../../../../shared/order-tickets/ticket/order-options';
import { calcPositionRealtimePnl } from '../../../../shared/trading/positions/realtime-pnl';
import { isUsablePrice } from '../../../../shared/trading/quotes/usable-price';

export interface PositionSummary {
  readonly instrumentId: string;
  /** Lots, those sold counted below 0; never 0. */
  readonly netPosition: number;
  /** Null as long as a part of it is unknown. */
  readonly floatingProfit: number | null;
}

const isShort = ({ posDirection }: Position) => posDirection.toUpperCase() === 'SHORT';
const isHeldOf = (instrumentId: string) => (position: Position) =>
  position.instrumentId === instrumentId && position.position > 0;

const netOf = (held: readonly Position[]): number =>
  held.reduce((net, position) => net + (isShort(position) ? -position.position : position.position), 0);

/** The same list as long as this instrument's positions are the same records. */
export function createHeldSelector(instrumentId: string) {
  let held: readonly Position[] = [];
  return ({ positions }: { readonly positions: Positions }): readonly Position[] => {
    const next = Object.values(positions).filter(isHeldOf(instrumentId));
    if (next.length !== held.length || next.some((position, at) => position !== held[at])) held = next;
    return held;
  };
}

const NO_QUOTE: Omit<MarketTick, 'instrumentId' | 'lastPrice'> = {
  openPrice: 0,
  preSettlementPrice: 0,
  preClose: 0,
  volume: 0,
  openInterest: 0,
  bidPrice1: 0,
  bidVolume1: 0,
  askPrice1: 0,
  askVolume1: 0,
};

/** The quote to value a position with: without a last price the newest bar's close stands in for it. */
export function resolveChartPositionQuote(
  instrumentId: string,
  quote: MarketTick | null,
  barClose: number | undefined,
): MarketTick | undefined {
  if (quote && isUsablePrice(quote.lastPrice)) return quote;
  return isUsablePrice(barClose) ? { ...NO_QUOTE, ...quote, instrumentId, lastPrice: barClose } : undefined;
}

export function buildChartPositionSummary(
  held: readonly Position[],
  quote: MarketTick | undefined,
  instruments: readonly Instrument[],
  products: readonly Product[],
): PositionSummary | null {
  const netPosition = netOf(held);
  const [first] = held;
  if (!first || netPosition === 0) return null;
  const { instrumentId } = first;
  const marketData = { [instrumentId]: quote };
  let floatingProfit: number | null = 0;
  for (const position of held) {
    const { floatingProfit: own } = calcPositionRealtimePnl(position, marketData, instruments, products);
    floatingProfit = own === null || floatingProfit === null ? null : floatingProfit + own;
  }
  return { instrumentId, netPosition, floatingProfit };
}

export const MULTIPLE_POSITION_CLOSE_REASON = '同方向有多笔持仓，请在持仓列表中平仓';

export interface CloseCandidate {
  /** Of the order that closes. */
  readonly direction: Direction;
  readonly offset: Offset;
  readonly openCloseMode?: OpenCloseMode;
  readonly position: Position;
  readonly volume: number;
}

export type CloseAction =
  | { readonly candidate: CloseCandidate; readonly reason?: undefined }
  | { readonly candidate?: undefined; readonly reason: string };

/** How to bring the net position to 0; nothing where there is none. */
export function resolveChartPositionCloseAction(held: readonly Position[]): CloseAction | null {
  const net = netOf(held);
  if (net === 0) return null;
  const [position, ...others] = held.filter((one) => isShort(one) === net < 0);
  if (!position || others.length > 0) return { reason: MULTIPLE_POSITION_CLOSE_REASON };
  return {
    candidate: {
      direction: net > 0 ? 'SHORT' : 'LONG',
      position,
      volume: Math.abs(net),
      ...(hasSplitClose(position.exchangeId)
        ? { offset: 'OPEN', openCloseMode: 'AUTO_TODAY_FIRST' }
        : { offset: 'CLOSE' }),
    },
  };
}
