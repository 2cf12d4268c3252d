import type { MarketDataDto } from '@/strategy-core/instruments/market-data';
import type {
  SessionOptionLeg,
  SessionProfile,
  SessionUnderlyingLeg,
} from '@/strategy-core/session/session-types';
import {
  asStrategySessionError,
  StrategySessionErrorCode as Code,
} from '@/strategy-core/session/strategy-session-error';
import { SharedStrategySession } from './SharedStrategySession';
import type { SessionStore } from './session-store';

/** The legs of an order or of positions, and their market. */
export interface LegsInput {
  optionLegs?: readonly SessionOptionLeg[];
  underlyingLegs?: readonly SessionUnderlyingLeg[];
  activeProfile?: SessionProfile | null;
  activeExpiration?: string | null;
  marketDataDto?: MarketDataDto | null;
  /** Raised with each new market data object that is to be taken over. */
  marketDataEpoch?: number;
  /** Market data in which only prices of underlyings have changed; they move the figures alone. */
  spotDto?: MarketDataDto | null;
  spotEpoch?: number;
}

/** Without legs of its own: those of an order make up the whole strategy. */
const CUSTOM_DEFINITION_ID = 1;

const hasLots = ({ quantity }: { quantity: number }) => Number.isInteger(quantity) && quantity > 0;

/** Keeps a strategy in step with legs that another view owns. */
export class OrderTicketStrategySession {
  readonly shared: SharedStrategySession;
  #marketDataEpoch = 0;
  #spotEpoch = 0;

  constructor(store: SessionStore) {
    this.shared = new SharedStrategySession(store, CUSTOM_DEFINITION_ID);
  }

  sync(input: LegsInput): void {
    const { marketDataEpoch = 0, spotEpoch = 0, marketDataDto, spotDto } = input;
    const { controller } = this.shared;
    try {
      if (this.#build(input)) {
        this.#marketDataEpoch = marketDataEpoch;
        this.#spotEpoch = spotEpoch;
        this.shared.computeAnew();
      } else if (
        marketDataDto &&
        marketDataEpoch > this.#marketDataEpoch &&
        controller.refreshMarketData(marketDataDto)
      ) {
        this.#marketDataEpoch = marketDataEpoch;
        this.#spotEpoch = spotEpoch;
        this.shared.computeAnew();
      } else if (spotDto && spotEpoch > this.#spotEpoch) {
        this.#spotEpoch = spotEpoch;
        this.shared.actions.refreshSpot(spotDto);
      }
    } catch (error) {
      this.#clear(asStrategySessionError(error, Code.BuildFailed, '策略构建失败').message);
    }
  }

  /** Whether the strategy is another one now. */
  #build(input: LegsInput): boolean {
    const { optionLegs = [], underlyingLegs = [], activeProfile, activeExpiration, marketDataDto } = input;
    const isComplete =
      optionLegs.length + underlyingLegs.length > 0 &&
      optionLegs.every((leg) => hasLots(leg) && leg.strike > 0) &&
      underlyingLegs.every(hasLots);
    if (!isComplete || !activeProfile || !activeExpiration || !marketDataDto) {
      this.#clear();
      return false;
    }
    return this.shared.controller.syncStructureFromLegs({
      definitionId: CUSTOM_DEFINITION_ID,
      optionLegs,
      underlyingLegs,
      marketDataDto,
      activeProfile,
      activeExpiration,
      ivMultiplier: this.shared.store.getState().view.ivMultiplier,
    });
  }

  /** The caller may come again with the same legs at every render: what is empty already stays as it is. */
  #clear(error?: string): void {
    this.#marketDataEpoch = 0;
    this.#spotEpoch = 0;
    const { controller, store } = this.shared;
    if (controller.getCurrentStrategy() || store.getState().computed.metrics) this.shared.reset();
    this.shared.setError(error);
  }
}
