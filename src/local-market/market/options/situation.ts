import type { MarketMoment } from '../calendar/sessions';
import type { Deviation } from '../events/deviations';
import type { LimitSide } from '../futures/limit-days';
import type { FitState } from './fits';
import type { Pricing } from './option-prices';

/** A moment of a series, with what is worked out once for all its options. */
export interface Situation {
  pricing: Pricing;
  moment: MarketMoment;
  /** Last price of the underlying. */
  price: number;
  /** Share of the underlying's volume of the day that has been traded, now and before this minute. */
  tradedShare: number;
  shareBefore: number;
  deviation: Deviation | null;
  fit: FitState;
  /** The side of its price limits at which the underlying stands: 1 for the upper one. */
  limit: LimitSide;
}
