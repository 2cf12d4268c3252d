import { useMemo } from 'react';
import { useStore } from 'zustand';
import type { SharedStrategySession } from './SharedStrategySession';
import type { StrategySession } from './session-types';

export function useSessionResult({ store, actions, helpers }: SharedStrategySession): StrategySession {
  const state = useStore(store);
  return useMemo(() => ({ state, actions, helpers }), [state, actions, helpers]);
}
