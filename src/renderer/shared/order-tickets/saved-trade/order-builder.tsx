import { createContext, type ReactNode, useContext, useState } from 'react';
import { createStore, useStore } from 'zustand';
import type { OptionLeg, UnderlyingLeg } from '@/strategy-core/legs/leg-types';
import type { SavedTradeRecord } from './shareable-trade';

/** The legs that a page has picked for a ticket. */
export interface OrderBuilderState {
  readonly optionLegs: readonly OptionLeg[];
  readonly underlyingLegs: readonly UnderlyingLeg[];
  readonly showSuccessModal: boolean;
  readonly savedTradeRecord: SavedTradeRecord | null;
  readonly setOptionLegs: (legs: readonly OptionLeg[]) => void;
  readonly setUnderlyingLegs: (legs: readonly UnderlyingLeg[]) => void;
  readonly removeOptionLeg: (legId: string) => void;
  readonly updateOptionLeg: (legId: string, update: Partial<OptionLeg>) => void;
  readonly removeUnderlyingLeg: (legId: string) => void;
  readonly updateUnderlyingLeg: (legId: string, update: Partial<UnderlyingLeg>) => void;
  readonly clearAllLegs: () => void;
  readonly setSavedTradeRecord: (record: SavedTradeRecord | null) => void;
  readonly setShowSuccessModal: (isShown: boolean) => void;
}

const without = <Leg extends { id: string }>(legs: readonly Leg[], legId: string) =>
  legs.filter(({ id }) => id !== legId);

const updated = <Leg extends { id: string }>(legs: readonly Leg[], legId: string, update: Partial<Leg>) =>
  legs.map((leg) => (leg.id === legId ? { ...leg, ...update } : leg));

export const createOrderBuilderStore = () =>
  createStore<OrderBuilderState>()((set) => ({
    optionLegs: [],
    underlyingLegs: [],
    showSuccessModal: false,
    savedTradeRecord: null,
    setOptionLegs: (optionLegs) => set({ optionLegs }),
    setUnderlyingLegs: (underlyingLegs) => set({ underlyingLegs }),
    removeOptionLeg: (legId) => set(({ optionLegs }) => ({ optionLegs: without(optionLegs, legId) })),
    updateOptionLeg: (legId, update) =>
      set(({ optionLegs }) => ({ optionLegs: updated(optionLegs, legId, update) })),
    removeUnderlyingLeg: (legId) =>
      set(({ underlyingLegs }) => ({ underlyingLegs: without(underlyingLegs, legId) })),
    updateUnderlyingLeg: (legId, update) =>
      set(({ underlyingLegs }) => ({ underlyingLegs: updated(underlyingLegs, legId, update) })),
    clearAllLegs: () => set({ optionLegs: [], underlyingLegs: [] }),
    setSavedTradeRecord: (record) => set({ savedTradeRecord: record, showSuccessModal: record !== null }),
    setShowSuccessModal: (showSuccessModal) => set({ showSuccessModal }),
  }));

export type OrderBuilderStore = ReturnType<typeof createOrderBuilderStore>;

const OrderBuilderContext = createContext<OrderBuilderStore | null>(null);

/** Keeps the picked legs of the pages below it, as long as they are there. */
export function OrderBuilderStoreProvider({ children }: { children: ReactNode }) {
  const [store] = useState(createOrderBuilderStore);
  return <OrderBuilderContext value={store}>{children}</OrderBuilderContext>;
}

export function useOrderBuilderStoreApi(): OrderBuilderStore {
  const store = useContext(OrderBuilderContext);
  if (!store) throw new Error('useOrderBuilderStore must be used inside OrderBuilderStoreProvider');
  return store;
}

export const useOrderBuilderStore = <Value,>(selector: (state: OrderBuilderState) => Value): Value =>
  useStore(useOrderBuilderStoreApi(), selector);
