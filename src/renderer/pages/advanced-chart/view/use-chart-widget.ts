import { useEffect, useState } from 'react';
import type { ChartFreq } from '@/shared-core/calendar/chart-timeframes';
import { useLatest } from '@/ui/use-latest';
import { onLookWanted } from '../../../ground/desk/tabs/widget-memory';
import { onTradingDayFetch } from '../../../shared/market-parts/refresh/trading-day-start';
import { changeChartMemory, readChartMemory, useChartMemory } from '../chart/chart-settings';
import { type ChartWidget, createChartWidget } from '../chart/chart-widget';
import { tellFailure } from '../chart/use-chart-layout';
import type { ZentDatafeed } from '../feed/datafeed';
import type { TradingViewStorageAdapter } from '../storage/storage-adapter';

interface Input {
  readonly ownerId: string;
  readonly datafeed: ZentDatafeed;
  readonly adapter: TradingViewStorageAdapter;
  readonly symbol: string;
  readonly freq: ChartFreq;
  readonly onFreqChange: (freq: ChartFreq) => void;
  readonly onDrawingMenu: (id: string) => void;
}

const shownIn = ({ symbol, freq }: Pick<Input, 'symbol' | 'freq'>) => `${symbol} ${freq}`;

/** A chart in an element, for as long as that is there. */
export function useChartWidget(input: Input) {
  const { ownerId, datafeed, adapter, symbol, freq } = input;
  const layoutId = useChartMemory(ownerId).layout?.id;
  const [container, containerRef] = useState<HTMLElement | null>(null);
  const [widget, setWidget] = useState<ChartWidget | null>(null);
  const [error, setError] = useState<unknown>(null);
  const [attempt, setAttempt] = useState(0);
  const latest = useLatest({ ...input, layoutId });

  // biome-ignore lint/correctness/useExhaustiveDependencies: another attempt makes another chart
  useEffect(() => {
    if (!container) return;
    let created: ChartWidget;
    const last = readChartMemory(ownerId).sight;
    try {
      created = createChartWidget({
        container,
        datafeed,
        adapter,
        symbol: latest.current.symbol,
        freq: latest.current.freq,
        layoutId: latest.current.layoutId,
        sight: last?.of === shownIn(latest.current) ? last.value : undefined,
        onFreqChange: (next) => latest.current.onFreqChange(next),
        onDrawingMenu: (id) => latest.current.onDrawingMenu(id),
        onStorageError: tellFailure,
      });
    } catch (failure) {
      setError(failure);
      return;
    }
    setError(null);
    setWidget(created);
    const keepSight = () => {
      const value = created.getSight();
      changeChartMemory(ownerId, { sight: value && { of: shownIn(latest.current), value } });
    };
    const undo = [onTradingDayFetch(created.refresh), onLookWanted(keepSight)];
    return () => {
      for (const end of undo) end();
      keepSight();
      setWidget(null);
      created.remove();
    };
  }, [container, datafeed, adapter, ownerId, latest, attempt]);

  useEffect(() => widget?.show(symbol, freq), [widget, symbol, freq]);
  useEffect(() => widget?.setLayout(layoutId), [widget, layoutId]);

  return { containerRef, widget, error, createAnew: () => setAttempt((count) => count + 1) };
}
