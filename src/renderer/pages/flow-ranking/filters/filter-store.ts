import { createStore } from 'zustand';
import { createDefaultFilters, type DteRange, EMPTY_RANGE_VALUE, type FlowFilters } from './flow-filters';

/**
 * The filters as the panel shows them, and as the service is asked: that waits for the end of a change, since every
 * request ranks all options of the market.
 */
interface FilterState {
  shown: FlowFilters;
  asked: FlowFilters;
  setDteRange: (range: DteRange) => void;
  setFilterValue: (field: string, bound: 'min' | 'max', text: string) => void;
  askNow: () => void;
  /** Other filters as a whole, asked for at once. */
  replace: (filters: FlowFilters) => void;
}

export const createFilterStore = () => {
  const filters = createDefaultFilters();
  return createStore<FilterState>()((set) => ({
    shown: filters,
    asked: filters,
    setDteRange: (dteRange) => set(({ shown }) => ({ shown: { ...shown, dteRange } })),
    setFilterValue: (field, bound, text) =>
      set(({ shown: { filterValues, ...shown } }) => {
        const value = { ...EMPTY_RANGE_VALUE, ...filterValues[field], [bound]: text };
        return { shown: { ...shown, filterValues: { ...filterValues, [field]: value } } };
      }),
    askNow: () => set(({ shown }) => ({ asked: shown })),
    replace: (next) => set({ shown: next, asked: next }),
  }));
};

export type FilterStore = ReturnType<typeof createFilterStore>;
