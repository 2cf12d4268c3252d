import { isRecord } from '@/shared-core/records';
import { createWebStorageAdapter } from '../../../ground/window/web-storage';

/** More than anybody has on his desks. */
const MOST_CHARTS = 100;

const looks = createWebStorageAdapter(localStorage, 'quorvane-tarvik-advanced-chart-looks', (stored) =>
  isRecord(stored) ? stored : undefined,
);

/** How a chart looked last, also in an earlier window. */
export const readLook = (ownerId: string): unknown => looks.get()?.[ownerId];

/** The charts that were not opened for longest make room: of most of them nothing is left. */
export function storeLook(ownerId: string, look: object): void {
  const { [ownerId]: _, ...others } = looks.get() ?? {};
  looks.set(Object.fromEntries([...Object.entries(others).slice(1 - MOST_CHARTS), [ownerId, look]]));
}
