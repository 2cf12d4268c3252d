import { create, createStore, type StoreApi } from 'zustand';
import { OutputType } from '@/strategy-core/strategy/output-type';
import type { StrategySessionState } from './session-types';

export interface SessionStoreState extends StrategySessionState {
  /** The session that runs on this store computes again. */
  readonly setView: (change: Partial<StrategySessionState['view']>) => void;
  readonly reset: () => void;
}

export type SessionStore = StoreApi<SessionStoreState>;

const INITIAL_STATE: StrategySessionState = {
  view: { outputType: OutputType.ProfitLoss, ivMultiplier: 1, mode: 'chart', timelineIndex: 0 },
  runtime: { revision: 0 },
  computed: {},
};

const sessionState = (set: SessionStore['setState']): SessionStoreState => ({
  ...INITIAL_STATE,
  setView: (change) => set(({ view }) => ({ view: { ...view, ...change } })),
  // The revision goes on: whoever has derived something from a strategy must not take the next one for the same.
  reset: () => set(({ runtime }) => ({ ...INITIAL_STATE, runtime: { revision: runtime.revision + 1 } })),
});

export const createSessionStore = (): SessionStore => createStore(sessionState);

/** The strategy of the legs that are picked for an order: other views of the window read it and set its range. */
export const useOrderTicketStrategyStore = create(sessionState);
