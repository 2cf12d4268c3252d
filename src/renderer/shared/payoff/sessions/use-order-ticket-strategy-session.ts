import { useLayoutEffect, useState } from 'react';
import type { OutputType } from '@/strategy-core/strategy/output-type';
import { type LegsInput, OrderTicketStrategySession } from './OrderTicketStrategySession';
import { createSessionStore, useOrderTicketStrategyStore } from './session-store';
import type { StrategySession } from './session-types';
import { useSessionResult } from './use-session-result';

interface Inputs extends LegsInput {
  /** "global" shares the results with the whole window, "local" keeps them to the caller. */
  scope?: 'global' | 'local';
  outputType?: OutputType;
  includeFullSeries?: boolean;
  tableWidth?: number;
  tableHeight?: number;
}

/** The strategy that the given legs make up, always at the market data of the latest epoch. */
export function useOrderTicketStrategySession(inputs: Inputs): StrategySession {
  const [session] = useState(
    () =>
      new OrderTicketStrategySession(
        inputs.scope === 'local' ? createSessionStore() : useOrderTicketStrategyStore,
      ),
  );
  useLayoutEffect(() => session.shared.connect(), [session]);
  useLayoutEffect(() => {
    const {
      activeProfile,
      optionLegs,
      outputType,
      includeFullSeries = true,
      tableWidth,
      tableHeight,
    } = inputs;
    session.shared.setSurroundings({
      activeProfile,
      strategyNameLegs: optionLegs,
      outputType,
      includeFullSeries,
      tableWidth,
      tableHeight,
    });
    session.sync(inputs);
  });
  return useSessionResult(session.shared);
}
