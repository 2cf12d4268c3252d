import { useEffect, useLayoutEffect } from 'react';
import { onTabChoice } from '../../ground/desk/tabs/tab-choices';
import { changeChartMemory, useChartMemory } from './chart/chart-settings';

interface Input {
  readonly ownerId: string;
  readonly widgetId: string;
  readonly isLinked: boolean;
  /** What the widget would show by itself; empty while nobody knows. */
  readonly followed: string;
  /** The future of the product and month that it keeps without its tab. */
  readonly own: string;
}

/**
 * The contract on a widget's chart: one that was picked in the chart, until the user picks another one anywhere in
 * the tab. Taken out of the link, the chart stays on what it shows; back in the link, it goes along again.
 */
export function useChartContract({ ownerId, widgetId, isLinked, followed, own }: Input) {
  const { pick } = useChartMemory(ownerId);
  const picked = pick && (pick.isLinked || !isLinked) ? pick.symbol : '';
  const symbol = picked || followed;
  const isPicked = picked !== '';

  useLayoutEffect(() => {
    const isHeld = isPicked || symbol !== own;
    changeChartMemory(ownerId, {
      pick: isHeld ? { symbol, isLinked: isLinked && isPicked } : undefined,
    });
  }, [ownerId, isLinked, isPicked, symbol, own]);

  useEffect(() => {
    if (!isLinked) return;
    return onTabChoice((origin) => {
      if (origin !== widgetId) changeChartMemory(ownerId, { pick: undefined });
    });
  }, [isLinked, ownerId, widgetId]);

  return { symbol, isPicked };
}
