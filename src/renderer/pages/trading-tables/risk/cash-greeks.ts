import type { Position } from '@/ctp-trading/records/position';
import { isUsablePrice } from '../../../shared/trading/quotes/usable-price';
import type { GreeksSnapshot } from './greeks-merges';

export const CASH_GREEKS = ['delta', 'gamma', 'vega', 'theta'] as const;
export type CashGreek = (typeof CASH_GREEKS)[number];

/** In yuan; null where the market does not tell. */
export type CashGreeks = Readonly<Record<CashGreek, number | null>>;

interface Question {
  readonly position: Pick<Position, 'position' | 'posDirection'>;
  readonly volumeMultiple: number;
  readonly isOption: boolean;
  /** A spread may really stand at 0 or below. */
  readonly isSpread?: boolean;
  readonly latestPrice: number | undefined;
  readonly snapshot: GreeksSnapshot | undefined;
}

/** What the position gains when its underlying moves by 1 %, the volatility by a point, or a day goes by. */
export function calculatePositionCashGreeks(question: Question): CashGreeks {
  const { position, volumeMultiple, isOption, isSpread, latestPrice, snapshot = {} } = question;
  const size = position.position * (position.posDirection === 'SHORT' ? -1 : 1) * volumeMultiple;
  if (!isOption) {
    const delta = isUsablePrice(latestPrice, isSpread) ? latestPrice * size * 0.01 : null;
    return { delta, gamma: 0, vega: 0, theta: 0 };
  }
  const onePercent = isUsablePrice(snapshot.fwd) ? snapshot.fwd * 0.01 : undefined;
  const cash = (greek: number | undefined, unit: number | undefined) =>
    greek === undefined || unit === undefined ? null : greek * size * unit;
  return {
    delta: cash(snapshot.delta, onePercent),
    gamma: cash(snapshot.gamma, onePercent && onePercent ** 2),
    vega: cash(snapshot.vega, 1),
    theta: cash(snapshot.theta, 1),
  };
}

export const areGreeksComplete = (greeks: CashGreeks): boolean =>
  CASH_GREEKS.every((greek) => greeks[greek] !== null);
