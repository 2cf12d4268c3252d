import { isFiniteNumber } from '@/shared-core/format/numbers';
import { isRecord } from '@/shared-core/records';
import type { WorkspaceState } from './workspace-state';

const STORAGE_KEY = 'quorvane-tarvik-workspace';
const VERSION = 4;

/** The little that a window keeps of its desk; the tabs themselves lie with the service. */
export type StoredView = Pick<WorkspaceState, 'activeTabId' | 'productSelectorSize' | 'chartIndicatorParams'>;

const pickStoredView = ({
  activeTabId,
  productSelectorSize,
  chartIndicatorParams,
}: StoredView): StoredView => ({
  activeTabId,
  productSelectorSize,
  chartIndicatorParams,
});

const isParams = (value: unknown): value is StoredView['chartIndicatorParams'] =>
  isRecord(value) && Object.values(value).every((list) => Array.isArray(list) && list.every(isFiniteNumber));

/** What is stored and well-formed; nothing of another version. */
export function readStoredView(): Partial<StoredView> {
  try {
    const record: unknown = JSON.parse(localStorage.getItem(STORAGE_KEY) ?? 'null');
    if (!isRecord(record) || record.version !== VERSION || !isRecord(record.state)) return {};
    const { activeTabId, productSelectorSize: size, chartIndicatorParams } = record.state;
    return {
      ...(typeof activeTabId === 'string' || activeTabId === null ? { activeTabId } : {}),
      ...(isRecord(size) && isFiniteNumber(size.width) && isFiniteNumber(size.listHeight)
        ? { productSelectorSize: { width: size.width, listHeight: size.listHeight } }
        : {}),
      ...(isParams(chartIndicatorParams) ? { chartIndicatorParams } : {}),
    };
  } catch {
    return {};
  }
}

/** Writes these fields and leaves the others as another window may have written them since. */
export function writeStoredView(defaults: StoredView, changed: Partial<StoredView>): void {
  try {
    const state = { ...pickStoredView(defaults), ...readStoredView(), ...changed };
    localStorage.setItem(STORAGE_KEY, JSON.stringify({ state, version: VERSION }));
  } catch {
    // The choices then last as long as the window.
  }
}

/** Calls the listener when another window has written. */
export function onStoredViewChanged(listener: (view: Partial<StoredView>) => void): void {
  globalThis.addEventListener?.('storage', ({ key }: StorageEvent) => {
    if (key === STORAGE_KEY) listener(readStoredView());
  });
}
