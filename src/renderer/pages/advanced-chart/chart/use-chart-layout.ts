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

function readLayout(adapter: TradingViewStorageAdapter, id: string): ChartSettings {
  const content = adapter.getChartContent(id);
  return readSettings(typeof content === 'string' ? JSON.parse(content) : content);
}

/** The layout that a chart was opened from or saved as, and the ways to others. */
export function useChartLayout(place: Place) {
  const { ownerId, adapter } = place;
  const { layout, settings } = useChartMemory(ownerId);
  const latest = useLatest(place);

  const actions = useMemo(
    () => ({
      save(): void {
        const { layout: open } = readChartMemory(ownerId);
        if (!open) return;
        const { symbol, resolution } = latest.current;
        const kept = keep(latest.current, open, { symbol, resolution });
        if (kept) toast.success(`布局“${kept.name}”已保存`);
      },

      saveAs(name: string): void {
        const kept = keepAnew(latest.current, name);
        if (kept) toast.success(`布局“${name}”已保存`);
      },

      open(id: string): void {
        try {
          const stored = readLayout(adapter, id);
          const chart = adapter.getAllCharts().find((one) => one.id === id);
          if (!chart) return;
          changeChartMemory(ownerId, {
            layout: { id, name: chart.name, content: contentOf(stored) },
            settings: stored,
          });
          void openContract(latest.current, chart.symbol, chart.resolution);
        } catch (error) {
          tellFailure(error);
        }
      },

      remove(id: string): void {
        adapter.removeChart(id);
        if (readChartMemory(ownerId).layout?.id === id) changeChartMemory(ownerId, { layout: undefined });
      },
    }),
    [ownerId, adapter, latest],
  );

  useEffect(() => {
    if (!layout || contentOf(settings) === layout.content) return;
    // Neither contract nor period: those are the user's to save.
    const save = () => void keep(latest.current, layout, {});
    const timer = setTimeout(save, AUTO_SAVE_DELAY_MS);
    window.addEventListener('pagehide', save);
    return () => {
      clearTimeout(timer);
      window.removeEventListener('pagehide', save);
    };
  }, [latest, layout, settings]);

  return { layout, ...actions };
}

/** Layouts outlive their contracts: then the present one stays. */
async function openContract({ datafeed, onOpen }: Place, symbol: string, resolution: string) {
  const isListed = await datafeed.isListed(symbol);
  onOpen(isListed ? symbol : null, resolution);
  if (!isListed) toast.warning(`${symbol} 已不再交易，布局用于当前合约`);
}

/** Yields the layout that now holds the chart; nothing when there is none, which the user is told. */
function keep(
  place: Place,
  layout: OpenLayout,
  shown: Partial<Pick<ChartData, 'symbol' | 'resolution'>>,
): OpenLayout | undefined {
  const { ownerId, adapter } = place;
  const stored = adapter.getAllCharts().find(({ id }) => id === layout.id);
  if (!stored) {
    changeChartMemory(ownerId, { layout: undefined });
    toast.warning(`布局“${layout.name}”已在别处删除，此图表不再自动保存`);
    return undefined;
  }
  try {
    const { id, name } = layout;
    const content = contentOf(readChartMemory(ownerId).settings);
    const others = contentOf(readLayout(adapter, id));
    // What another chart has made of the layout stays, and so does what this one shows.
    if (others !== layout.content && others !== content) {
      const own = keepAnew(place, `${name} 副本`);
      if (own) toast.warning(`布局“${name}”已在别处修改，此图表另存为“${own.name}”`);
      return undefined;
    }
    adapter.saveChart({ ...stored, ...shown, content });
    const kept = { id, name, content };
    changeChartMemory(ownerId, { layout: kept });
    return kept;
  } catch (error) {
    tellFailure(error);
    return undefined;
  }
}

/** As a layout of its own, with all drawings of the one that the chart was opened from. */
function keepAnew({ ownerId, adapter, symbol, resolution }: Place, name: string): OpenLayout | undefined {
  const { layout: from, settings } = readChartMemory(ownerId);
  let id = '';
  try {
    const content = contentOf(settings);
    id = adapter.saveChart({ name, symbol, resolution, content }).id;
    adapter.copyLineTools(from?.id, id);
    const layout = { id, name, content };
    changeChartMemory(ownerId, { layout });
    return layout;
  } catch (error) {
    // Half of a layout, without its drawings, is none.
    if (id) adapter.removeChart(id);
    tellFailure(error);
    return undefined;
  }
}
