import { useMemo } from 'react';
import { useWorkspaceStore } from './workspace-store';
import type { WidgetConfig } from './workspace-tab';

export interface WidgetConfigWriter {
  /** Replaces the whole config. */
  readonly update: (config: WidgetConfig) => void;
  /** Overlays the given keys. */
  readonly patch: (patch: WidgetConfig) => void;
}

/**
 * Writes the config of a widget on the tab that is shown now. What comes late, after the user has gone to
 * another tab, is dropped: a copy of the tab holds widgets with the same ids.
 */
export function useWidgetConfigWriter(widgetId: string): WidgetConfigWriter {
  const tabId = useWorkspaceStore((state) => state.activeTabId);
  return useMemo(() => {
    const store = () => {
      const state = useWorkspaceStore.getState();
      return state.activeTabId === tabId ? state : null;
    };
    return {
      update: (config) => store()?.updateWidgetConfig(widgetId, config),
      patch: (patch) => store()?.patchWidgetConfig(widgetId, patch),
    };
  }, [tabId, widgetId]);
}
