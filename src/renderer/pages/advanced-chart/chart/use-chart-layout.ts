import { useEffect, useMemo } from 'react';
import { toast } from '@/components/toast/toast';
import { SECOND_MS } from '@/shared-core/clock';
import { useLatest } from '@/ui/use-latest';
import type { ZentDatafeed } from '../feed/datafeed';
import type { ChartData, TradingViewStorageAdapter } from '../storage/storage-adapter';
import {
  type ChartSettings,
  changeChartMemory,
  type OpenLayout,
  readChartMemory,
  readSettings,
  useChartMemory,
} from './chart-settings';

const AUTO_SAVE_DELAY_MS = 5 * SECOND_MS;

interface Place {
  readonly ownerId: string;
  readonly adapter: TradingViewStorageAdapter;
  readonly datafeed: ZentDatafeed;
  readonly symbol: string;
  readonly resolution: string;
  /** Shows the period with which a layout was saved, and its contract as long as that is traded. */
  readonly onOpen: (symbol: string | null, resolution: string) => void;
}

export function tellFailure(error: unknown): void {
  toast.error(error instanceof Error ? error.message : String(error));
}

const contentOf = (settings: ChartSettings) => JSON.stringify(settings);

/** The layout that a chart was opened from or saved as, and the ways to others. */
export function useChartLayout(place: Place) {
  const { ownerId, adapter } = place;
  const { layout, settings } = useChartMemory(ownerId);
  const latest = useLatest(place);

  const actions = useMemo(() => {
    const write = (chart: Pick<ChartData, 'id' | 'name'>): OpenLayout => {
      const { symbol, resolution } = latest.current;
      const content = contentOf(readChartMemory(ownerId).settings);
      const { id, name, timestamp } = adapter.saveChart({ ...chart, symbol, resolution, content });
      return { id, name, timestamp, savesItself: true };
    };
    return {
      save(): void {
        const { layout: open } = readChartMemory(ownerId);
        if (!open) return;
        try {
          changeChartMemory(ownerId, { layout: write(open) });
          toast.success(`布局“${open.name}”已保存`);
        } catch (error) {
          tellFailure(error);
        }
      },

      saveAs(name: string): void {
        const from = readChartMemory(ownerId).layout?.id;
        try {
          const saved = write({ name });
          adapter.copyLineTools(from, saved.id);
          changeChartMemory(ownerId, { layout: saved });
          toast.success(`布局“${name}”已保存`);
        } catch (error) {
          tellFailure(error);
        }
      },

      open(id: string): void {
        try {
          const content = adapter.getChartContent(id);
          const chart = adapter.getAllCharts().find((one) => one.id === id);
          if (!chart) return;
          const { name, timestamp, symbol, resolution } = chart;
          const stored = readSettings(typeof content === 'string' ? JSON.parse(content) : content);
          changeChartMemory(ownerId, {
            layout: { id, name, timestamp, savesItself: true },
            settings: stored,
          });
          void openContract(latest.current, symbol, resolution);
        } catch (error) {
          tellFailure(error);
        }
      },

      remove(id: string): void {
        adapter.removeChart(id);
        if (readChartMemory(ownerId).layout?.id === id) changeChartMemory(ownerId, { layout: undefined });
      },
    };
  }, [ownerId, adapter, latest]);

  useEffect(() => {
    if (!layout?.savesItself) return;
    const timer = setTimeout(() => autoSave(adapter, ownerId, layout, settings), AUTO_SAVE_DELAY_MS);
    return () => clearTimeout(timer);
  }, [adapter, ownerId, layout, settings]);

  return { layout, ...actions };
}

/** Layouts outlive their contracts: then the present one stays. */
async function openContract({ datafeed, onOpen }: Place, symbol: string, resolution: string) {
  const isListed = await datafeed.isListed(symbol);
  onOpen(isListed ? symbol : null, resolution);
  if (!isListed) toast.warning(`${symbol} 已不再交易，布局用于当前合约`);
}

/** Keeps what is drawn, but neither contract nor period: those are the user's to save. */
function autoSave(
  adapter: TradingViewStorageAdapter,
  ownerId: string,
  layout: OpenLayout,
  settings: ChartSettings,
): void {
  const stored = adapter.getAllCharts().find(({ id }) => id === layout.id);
  if (stored?.timestamp !== layout.timestamp) {
    changeChartMemory(ownerId, { layout: stored && { ...layout, savesItself: false } });
    toast.warning(`布局“${layout.name}”已在别处${stored ? '修改' : '删除'}，此图表不再自动保存到该布局`);
    return;
  }
  const content = contentOf(settings);
  try {
    if (content === adapter.getChartContent(layout.id)) return;
    const { timestamp } = adapter.saveChart({ ...stored, content });
    changeChartMemory(ownerId, { layout: { ...layout, timestamp } });
  } catch (error) {
    tellFailure(error);
  }
}
