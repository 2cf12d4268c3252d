import { create } from 'zustand';
import { persist } from 'zustand/middleware';
import {
  createMarketFilterSettings,
  type MarketFilterSettings,
  type MarketFilterState,
} from '../filters/market-filter';

export interface OverviewFilters extends MarketFilterState {
  nightTradingOnly: boolean;
}

export interface OverviewSettings extends OverviewFilters, MarketFilterSettings {
  setNightTradingOnly: (only: boolean) => void;
}

type Change<State> = (change: Partial<State> | ((state: State) => Partial<State>)) => void;

/** For a page that has stored something else before. */
interface Migration {
  version: number;
  migrate: (stored: unknown) => unknown;
}

/** What a page with a card for every product remembers, under a name of its own; `own` adds switches of the page. */
export const createOverviewSettings = <Own extends object = object>(
  name: string,
  own?: (set: Change<Own>) => Own,
  migration?: Migration,
) =>
  create<OverviewSettings & Own>()(
    persist(
      (set) => {
        const change = set as Change<OverviewSettings>;
        const common: OverviewSettings = {
          ...createMarketFilterSettings(change),
          nightTradingOnly: false,
          setNightTradingOnly: (nightTradingOnly) => change({ nightTradingOnly }),
        };
        return { ...common, ...(own?.(set as Change<Own>) as Own) };
      },
      { name, version: 0, ...(migration as object) },
    ),
  );
