import { isRecord } from '@/shared-core/records';
import { createWebStorageAdapter, type WebStorageAdapter } from '../../ground/window/web-storage';

/** Which panel is open, and which parts of it. */
export interface StrategyBuilderLayout {
  readonly activeSection: string | null;
  readonly expandedSections: readonly string[];
}

export const DEFAULT_STRATEGY_BUILDER_LAYOUT: StrategyBuilderLayout = {
  activeSection: null,
  expandedSections: ['watchlist'],
};

export function parseStrategyBuilderLayoutSnapshot(stored: unknown): StrategyBuilderLayout | undefined {
  if (!isRecord(stored) || !Array.isArray(stored.expandedSections)) return undefined;
  const { activeSection, expandedSections } = stored;
  return { activeSection: typeof activeSection === 'string' ? activeSection : null, expandedSections };
}

/** Shared by the pages that have this sidebar. */
export const createLayoutStorage = (backend: Storage): WebStorageAdapter<StrategyBuilderLayout> =>
  createWebStorageAdapter(backend, 'strategy-builder:layout', parseStrategyBuilderLayoutSnapshot);
