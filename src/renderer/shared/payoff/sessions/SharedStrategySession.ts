import type { MarketDataDto } from '@/strategy-core/instruments/market-data';
import type { OptionLeg } from '@/strategy-core/legs/leg-types';
import type {
  InitializeRequest,
  MutationCommand,
  RecomputeCommand,
  SessionProfile,
  StrategySessionOutput,
} from '@/strategy-core/session/session-types';
import { StrategySessionController } from '@/strategy-core/session/strategy-session-controller';
import {
  asStrategySessionError,
  StrategySessionErrorCode as Code,
} from '@/strategy-core/session/strategy-session-error';
import type { OptionItem } from '@/strategy-core/strategy/option-item';
import type { OutputType } from '@/strategy-core/strategy/output-type';
import { StrategyEngine } from './StrategyEngine';
import type { SessionStore } from './session-store';
import type { SessionView, StrategySession } from './session-types';
import { followMoment } from './timeline-choice';

/** What shapes the results beside the user's view. */
export interface SessionSurroundings {
  activeProfile?: SessionProfile | null;
  /** They name the strategy. */
  strategyNameLegs?: readonly Pick<OptionLeg, 'productUnd'>[];
  /** Imposes an output on the view. */
  outputType?: OutputType;
  includeFullSeries?: boolean;
  /** Of the table on the screen. */
  tableWidth?: number;
  tableHeight?: number;
}

/** What a strategy is built or restored from. */
type StrategySource = Pick<
  InitializeRequest,
  | 'definitionId'
  | 'marketDataDto'
  | 'activeExpiration'
  | 'availableExpirations'
  | 'productUnd'
  | 'initialStrategyDto'
>;

/** Runs one strategy on a store: whatever changes, the results are there when the call returns. */
export class SharedStrategySession {
  readonly store: SessionStore;
  readonly controller: StrategySessionController;
  readonly actions: StrategySession['actions'];
  readonly helpers: StrategySession['helpers'];
  readonly #engine: StrategyEngine;
  #surroundings: SessionSurroundings = {};

  constructor(store: SessionStore, definitionId?: number) {
    this.store = store;
    this.#engine = new StrategyEngine(definitionId);
    this.controller = new StrategySessionController(this.#engine);
    const { adapter } = this.#engine;
    this.actions = {
      setView: (change) => this.store.getState().setView(change),
      setIvMultiplier: (value) => this.store.getState().setView({ ivMultiplier: Number(value) }),
      runMutation: (command) => this.#runMutation(command),
      reset: () => this.reset(),
      refreshSpot: (marketData) => this.#refreshSpot(marketData),
    };
    this.helpers = {
      getCurrentStrategy: () => this.controller.getCurrentStrategy(),
      isOptionItem: (item) => adapter.isOptionItem(item),
      isEquityItem: (item) => adapter.isEquityItem(item),
    };
  }

  /** Follows the view, whoever changes it. */
  connect(): () => void {
    return this.store.subscribe(({ view }, before) => {
      if (view !== before.view) this.#onViewChanged(view, before.view);
    });
  }

  setSurroundings(surroundings: SessionSurroundings): void {
    this.#surroundings = surroundings;
    const { outputType } = surroundings;
    const { view, setView } = this.store.getState();
    if (outputType !== undefined && outputType !== view.outputType) setView({ outputType });
    this.#recompute();
  }

  reset(): void {
    this.controller.clearSession();
    this.store.getState().reset();
  }

  /** Builds the definition's strategy or restores a recorded one; tells whether it did. */
  initialize(source: StrategySource): boolean {
    return this.#attempt(Code.BuildFailed, '策略初始化失败', () =>
      this.controller.initializeFromDto({ ...source, ...this.#getCommand() }),
    );
  }

  /** After a change of the strategy or its market. */
  computeAnew(): void {
    this.store.setState(({ runtime }) => ({ runtime: { ...runtime, revision: runtime.revision + 1 } }));
    this.#recompute();
  }

  /** What the user is told; nothing when all is well. */
  setError(message: string | undefined): void {
    const { runtime } = this.store.getState();
    if (message !== runtime.error) this.store.setState({ runtime: { ...runtime, error: message } });
  }

  #getCommand(): RecomputeCommand {
    const { view, runtime } = this.store.getState();
    const { activeProfile, strategyNameLegs = [], includeFullSeries = false } = this.#surroundings;
    return {
      outputType: view.outputType,
      range: view.range,
      ivMultiplier: view.ivMultiplier,
      revision: runtime.revision,
      tableWidth: this.#surroundings.tableWidth,
      tableHeight: this.#surroundings.tableHeight,
      includeFullSeries,
      activeProfile,
      optionLegs: strategyNameLegs,
    };
  }

  #onViewChanged(view: SessionView, before: SessionView): void {
    if (view.ivMultiplier !== before.ivMultiplier && this.controller.getCurrentStrategy()) {
      this.controller.runMutation({ type: 'set-iv-multiplier', value: view.ivMultiplier });
      this.computeAnew();
    } else if (view.range !== before.range || view.outputType !== before.outputType) {
      this.#recompute();
    }
  }

  #runMutation(command: MutationCommand): OptionItem | undefined {
    const { structuralChange, mutationResult } = this.controller.runMutation(command);
    if (structuralChange) this.computeAnew();
    return mutationResult;
  }

  #refreshSpot(marketData: MarketDataDto): void {
    if (!this.controller.refreshMarketData(marketData)) return;
    const format =
      this.controller.getCurrentStrategy()?.earliestSeries?.chain?.underlying?.profile.priceFormat;
    this.#apply({ metrics: this.#engine.getMetrics(format, this.#surroundings.activeProfile) ?? {} });
  }

  #recompute(): void {
    if (!this.controller.getCurrentStrategy()) return;
    this.#attempt(Code.ComputeFailed, '策略计算失败', () => this.controller.recompute(this.#getCommand()));
  }

  /** The results before a failure stay. */
  #attempt(code: Code, message: string, compute: () => StrategySessionOutput | undefined): boolean {
    let output: StrategySessionOutput | undefined;
    try {
      output = compute();
    } catch (error) {
      console.error(`${message}:`, error);
      this.setError(asStrategySessionError(error, code, message).message);
      return false;
    }
    this.#apply(output ?? {});
    return true;
  }

  #apply(output: Partial<StrategySessionOutput>): void {
    const { view, runtime, computed } = this.store.getState();
    // The width of chart and table was that of the earlier month, which may have been about to end.
    const isLaterMonth = endOf(output) > endOf(computed);
    const range = (isLaterMonth ? undefined : view.range) ?? output.impliedRange ?? computed.impliedRange;
    const moment = followMoment(view.timelineIndex, computed.timelinePoints, output.timelinePoints);
    const { index: timelineIndex, points: timelinePoints = computed.timelinePoints } = moment;
    const isSameView = range === view.range && timelineIndex === view.timelineIndex;
    const isNew = Object.keys(output).length > 0;
    // Whoever reads the store is drawn anew by every change of it, and may ask for the results again.
    if (isSameView && !isNew && runtime.error === undefined) return;
    this.store.setState({
      computed: isNew ? { ...computed, ...output, timelinePoints } : computed,
      view: isSameView ? view : { ...view, range, timelineIndex },
      runtime: runtime.error === undefined ? runtime : { ...runtime, error: undefined },
    });
  }
}

/** When the earliest month of the strategy ends. */
const endOf = ({ timelinePoints }: Partial<StrategySessionOutput>): number =>
  timelinePoints?.at(-1)?.timestamp ?? Number.NaN;
