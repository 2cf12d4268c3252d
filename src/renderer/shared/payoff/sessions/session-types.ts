import type { MarketDataDto } from '@/strategy-core/instruments/market-data';
import type { MutationCommand, StrategySessionOutput } from '@/strategy-core/session/session-types';
import type { EquityItem } from '@/strategy-core/strategy/equity-item';
import type { OptionItem } from '@/strategy-core/strategy/option-item';
import type { OutputType } from '@/strategy-core/strategy/output-type';
import type { Strategy } from '@/strategy-core/strategy/strategy';
import type { ImpliedRange } from '@/strategy-core/table/implied-range';

export type SessionViewMode = 'chart' | 'table';

/** What the user has chosen to see. */
export interface SessionView {
  outputType: OutputType;
  /** Half the width of chart and table; the first result sets it. */
  range?: ImpliedRange;
  /** 1 leaves the market's volatilities as they are. */
  ivMultiplier: number;
  mode: SessionViewMode;
  /** Place of the chosen moment in the timeline. */
  timelineIndex: number;
}

/** A session computes at once, so that there is no "loading": either the results are there or an error is. */
interface SessionRuntime {
  /** A text for the user. */
  error?: string;
  /**
   * Raised with every change of the strategy or its market. The strategy itself stays the same object: whatever is
   * derived from it depends on this number, too.
   */
  revision: number;
}

/** The last results; nothing before the first. */
type ComputedStrategy = Partial<StrategySessionOutput>;

export interface StrategySessionState {
  view: SessionView;
  runtime: SessionRuntime;
  computed: ComputedStrategy;
}

interface StrategySessionActions {
  /** A range that is cleared is set anew by the next result. */
  setView(change: Partial<SessionView>): void;
  setIvMultiplier(value: number): void;
  /** The leg in its new month, for a change of month. Throws a `StrategySessionError`. */
  runMutation(command: MutationCommand): OptionItem | undefined;
  reset(): void;
  /** Prices of the underlying alone have moved: only the figures follow. */
  refreshSpot(marketData: MarketDataDto): void;
}

/** One live strategy with what its views draw. */
export interface StrategySession {
  state: StrategySessionState;
  actions: StrategySessionActions;
  helpers: {
    getCurrentStrategy(): Strategy | undefined;
    isOptionItem(item: unknown): item is OptionItem;
    isEquityItem(item: unknown): item is EquityItem;
  };
}
