import { type PointerEvent, useRef, useState, useSyncExternalStore } from 'react';
import type { ChartMode } from '@/shared-core/calendar/chart-timeframes';
import { elementBeside } from '@/ui/page-scale';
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

const isLabel = (target: EventTarget | null): boolean =>
  target instanceof Element && target.closest('[data-chart-label]') !== null;

/** A hand that has come so near, in pixels of the window, is on its way to the label. */
const NEAR = 12;
const AROUND = [
  { x: -NEAR, y: 0 },
  { x: NEAR, y: 0 },
  { x: 0, y: -NEAR },
  { x: 0, y: NEAR },
];
const isNearLabel = (event: PointerEvent): boolean =>
  AROUND.some((way) => isLabel(elementBeside(event, way)));
/** One that rests there is not. */
const REST_MS = 1000;

/** The price that the pointer stands on, until the user settles on one. */
export function usePricePrompt(series: KlineSeries, mode: ChartMode) {
  const [picked] = useState(() => createValueSource<PricePick | null>(null, isSamePick));
  const [isReaching] = useState(() => createValueSource(false));
  const [locked, setLocked] = useState<LockedPick | null>(null);
  const containerRef = useRef<HTMLDivElement>(null);
  const rest = useRef<ReturnType<typeof setTimeout>>(undefined);
  const held = locked?.series === series && locked.mode === mode ? locked.pick : null;

  const dismiss = () => {
    setLocked(null);
    picked.publish(null);
  };
  const follow = (event: PointerEvent) => {
    clearTimeout(rest.current);
    const isThere = isLabel(event.target);
    isReaching.publish(isThere || isNearLabel(event));
    if (!isThere && isReaching.getSnapshot()) {
      rest.current = setTimeout(() => isReaching.publish(false), REST_MS);
    }
  };
  return {
    picked,
    /** The pointer is on the label of an order or position, or on its way to one. */
    isReaching,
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
      // Before the chart moves its crosshair: after that a look around would lay out the page once more.
      onPointerMoveCapture(event: PointerEvent): void {
        if (isLabel(event.target)) picked.publish(null);
        follow(event);
      },
      // A label that goes from under the pointer is not left: something else is entered.
      onPointerOver: follow,
      onPointerOut: () => isReaching.publish(false),
    },
  };
}

export type PricePrompt = ReturnType<typeof usePricePrompt>;

export const usePicked = ({ picked, locked }: PricePrompt): PricePick | null =>
  useSyncExternalStore(picked.subscribe, () => locked ?? picked.getSnapshot());
