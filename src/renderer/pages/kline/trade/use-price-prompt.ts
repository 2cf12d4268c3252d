import { type PointerEvent, useRef, useState, useSyncExternalStore } from 'react';
import type { ChartMode } from '@/shared-core/calendar/chart-timeframes';
import type { KlineSeries } from '../../../shared/candles/loader/kline-series';
import { createValueSource } from '../../../shared/candles/values/value-source';
import type { PricePick } from '../chart/chart-pointer';

interface LockedPick {
  readonly pick: PricePick;
  readonly series: KlineSeries;
  readonly mode: ChartMode;
}

const isSamePick = (one: PricePick | null, other: PricePick | null): boolean =>
  one?.price === other?.price && one?.right === other?.right;

/** The price that the pointer stands on, until the user settles on one. */
export function usePricePrompt(series: KlineSeries, mode: ChartMode) {
  const [picked] = useState(() => createValueSource<PricePick | null>(null, isSamePick));
  const [locked, setLocked] = useState<LockedPick | null>(null);
  const containerRef = useRef<HTMLDivElement>(null);
  const held = locked?.series === series && locked.mode === mode ? locked.pick : null;

  const dismiss = () => {
    setLocked(null);
    picked.publish(null);
  };
  return {
    picked,
    containerRef,
    dismiss,
    locked: held,
    lock(pick: PricePick): void {
      setLocked({ pick, series, mode });
    },
    /** For the element in which the chart and all that stands on it lie. */
    areaProps: {
      onPointerDownCapture(event: PointerEvent): void {
        if (!containerRef.current?.contains(event.target as Node)) dismiss();
      },
      onPointerMove({ target }: PointerEvent): void {
        if (target instanceof Element && target.closest('[data-chart-label]')) picked.publish(null);
      },
    },
  };
}

export type PricePrompt = ReturnType<typeof usePricePrompt>;

export const usePicked = ({ picked, locked }: PricePrompt): PricePick | null =>
  useSyncExternalStore(picked.subscribe, () => locked ?? picked.getSnapshot());
