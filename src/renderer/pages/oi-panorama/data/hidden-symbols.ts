import { create } from 'zustand';
import { persist } from 'zustand/middleware';
import { useOiStore } from './panorama-store';

interface HiddenSymbols {
  /** In the order in which the user has hidden them. */
  'close-symbol': string[];
  toggleSymbol: (symbol: string) => void;
  resetSymbols: () => void;
}

/** What the user does not want to see in the panorama. */
export const useOiFilterStore = create<HiddenSymbols>()(
  persist(
    (set, get) => ({
      'close-symbol': [],
      toggleSymbol: (symbol) => {
        const hidden = get()['close-symbol'];
        if (hidden.includes(symbol)) {
          set({ 'close-symbol': hidden.filter((other) => other !== symbol) });
          return;
        }
        const { selected, select } = useOiStore.getState();
        if (selected?.kind === 'symbol' && selected.symbol === symbol) select(null);
        set({ 'close-symbol': [...hidden, symbol] });
      },
      resetSymbols: () => set({ 'close-symbol': [] }),
    }),
    {
      name: 'local:oi-panorama',
      version: 0,
      partialize: (state) => ({ 'close-symbol': state['close-symbol'] }),
      merge: (stored, current) => {
        const hidden = (stored as Partial<HiddenSymbols> | undefined)?.['close-symbol'];
        return Array.isArray(hidden) ? { ...current, 'close-symbol': hidden } : current;
      },
    },
  ),
);
