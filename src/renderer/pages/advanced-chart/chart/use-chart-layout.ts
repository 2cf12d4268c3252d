import { useEffect, useMemo, useRef } from 'react';
import { toast } from '@/components/toast/toast';
import { SECOND_MS } from '@/shared-core/clock';
import { useLatest } from '@/ui/use-latest';
import { onTabChoice } from '../../../ground/desk/tabs/tab-choices';
import { onLookWanted } from '../../../ground/desk/tabs/widget-memory';
import { useLocationKey } from '../../../ground/navigation/navigation';
import type { ZentDatafeed } from '../feed/datafeed';
import type { ChartData, SavedChart, TradingViewStorageAdapter } from '../storage/storage-adapter';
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

/** The same text for the same settings, in whichever order they were chosen. */
const contentOf = (settings: unknown) => JSON.stringify(readSettings(settings));

function readLayout(adapter: TradingViewStorageAdapter, id: string): ChartSettings {
  const content = adapter.getChartContent(id);
  return readSettings(typeof content === 'string' ? JSON.parse(content) : content);
}

/** A layout as a chart has changed it. */
interface ChangedLayout {
  readonly layout: OpenLayout;
  readonly settings: ChartSettings;
}

/** The layout that a chart was opened from or saved as, and the ways to others. */
export function useChartLayout(place: Place) {
  const { ownerId, adapter } = place;
  const { layout, settings } = useChartMemory(ownerId);
  const latest = useLatest(place);
  /** For the automatic save. */
  const unsaved = useRef<ChangedLayout | null>(null);
  /** The layout whose contract is still to come onto the chart. */
  const opening = useContractToCome(place);

  const actions = useMemo(() => {
    const saveChanges = () => {
      const changed = unsaved.current;
      unsaved.current = null;
      // Neither contract nor period: those are the user's to save.
      if (changed) keep(latest.current, changed, {});
    };
    const showContract = async (chart: SavedChart) => {
      opening.current = chart;
      const { symbol, resolution } = chart;
      const isListed = await latest.current.datafeed.isListed(symbol);
      if (opening.current !== chart) return;
      // Layouts outlive their contracts: then the present one stays.
      latest.current.onOpen(isListed ? symbol : null, resolution);
      if (!isListed) toast.warning(`${symbol} 已不再交易，布局用于当前合约`);
    };
    return {
      saveChanges,

      save(): void {
        const { layout: open, settings: shown } = readChartMemory(ownerId);
        if (!open) return;
        const { symbol, resolution } = latest.current;
        const kept = keep(latest.current, { layout: open, settings: shown }, { symbol, resolution });
        if (kept) toast.success(`布局“${kept.name}”已保存`);
      },

      saveAs(name: string): void {
        const { layout: from, settings: shown } = readChartMemory(ownerId);
        const kept = keepAnew(latest.current, name, from, shown);
        if (kept) toast.success(`布局“${name}”已保存`);
      },

      open(id: string): void {
        saveChanges();
        const chart = adapter.getAllCharts().find((one) => one.id === id);
        if (!chart) return;
        try {
          const stored = readLayout(adapter, id);
          const content = contentOf(stored);
          changeChartMemory(ownerId, { layout: { id, name: chart.name, content }, settings: stored });
          void showContract(chart);
        } catch (error) {
          tellFailure(error);
        }
      },

      /** Back to the drawings made without a layout; all else on the chart stays as it is. */
      close(): void {
        saveChanges();
        opening.current = null;
        changeChartMemory(ownerId, { layout: undefined });
      },

      remove(id: string): void {
        adapter.removeChart(id);
        if (readChartMemory(ownerId).layout?.id === id) changeChartMemory(ownerId, { layout: undefined });
      },
    };
  }, [ownerId, adapter, latest, opening]);
  const { saveChanges } = actions;

  useEffect(() => {
    const isSaved = !layout || contentOf(settings) === layout.content;
    unsaved.current = isSaved ? null : { layout, settings };
    if (isSaved) return;
    const timer = setTimeout(saveChanges, AUTO_SAVE_DELAY_MS);
    return () => clearTimeout(timer);
  }, [layout, settings, saveChanges]);

  useEffect(() => {
    window.addEventListener('pagehide', saveChanges);
    // A copy of the tab, or another window, goes on with the layout as it is saved.
    const endLook = onLookWanted(saveChanges);
    return () => {
      endLook();
      window.removeEventListener('pagehide', saveChanges);
      saveChanges();
    };
  }, [saveChanges]);

  return { layout, ...actions };
}

/** What is put here stays until the user chooses something else, in the chart or anywhere around it. */
function useContractToCome({ ownerId, symbol, resolution }: Place) {
  const toCome = useRef<SavedChart | null>(null);
  const { pick } = useChartMemory(ownerId);
  const locationKey = useLocationKey();
  // biome-ignore lint/correctness/useExhaustiveDependencies: each of them tells of a choice
  useEffect(() => {
    const end = () => {
      toCome.current = null;
    };
    const endTabChoices = onTabChoice(end);
    return () => {
      endTabChoices();
      end();
    };
  }, [symbol, resolution, pick, locationKey]);
  return toCome;
}

/** Yields the layout that now holds the chart; nothing when there is none, which the user is told. */
function keep(
  place: Place,
  { layout, settings }: ChangedLayout,
  shown: Partial<Pick<ChartData, 'symbol' | 'resolution'>>,
): OpenLayout | undefined {
  const { ownerId, adapter } = place;
  const { id, name } = layout;
  const isOpen = readChartMemory(ownerId).layout?.id === id;
  const stored = adapter.getAllCharts().find((one) => one.id === id);
  if (!stored) {
    // Nobody waits for what he has thrown away himself.
    if (!isOpen) return undefined;
    changeChartMemory(ownerId, { layout: undefined });
    toast.warning(`布局“${name}”已在别处删除，此图表不再自动保存`);
    return undefined;
  }
  try {
    const content = contentOf(settings);
    const others = contentOf(readLayout(adapter, id));
    // What another chart has made of the layout stays, and so does what this one shows.
    if (others !== layout.content && others !== content) {
      const own = keepAnew(place, `${name} 副本`, layout, settings);
      if (own) toast.warning(`布局“${name}”已在别处修改，此图表另存为“${own.name}”`);
      return undefined;
    }
    adapter.saveChart({ ...stored, ...shown, content });
    const kept = { id, name, content };
    if (isOpen) changeChartMemory(ownerId, { layout: kept });
    return kept;
  } catch (error) {
    tellFailure(error);
    return undefined;
  }
}

/** As a layout of its own, with all drawings of the one that the chart was opened from. */
function keepAnew(
  { ownerId, adapter, symbol, resolution }: Place,
  name: string,
  from: OpenLayout | undefined,
  settings: ChartSettings,
): OpenLayout | undefined {
  let id = '';
  try {
    const content = contentOf(settings);
    id = adapter.saveChart({ name, symbol, resolution, content }).id;
    adapter.copyLineTools(from?.id, id);
    const layout = { id, name, content };
    // The widget may be gone by now.
    if (readChartMemory(ownerId).layout?.id === from?.id) changeChartMemory(ownerId, { layout });
    return layout;
  } catch (error) {
    // Half of a layout, without its drawings, is none.
    if (id) adapter.removeChart(id);
    tellFailure(error);
    return undefined;
  }
}
