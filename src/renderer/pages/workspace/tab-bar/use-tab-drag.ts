import {
  type DragEndEvent,
  type DragMoveEvent,
  type DragStartEvent,
  PointerSensor,
  useSensor,
  useSensors,
} from '@dnd-kit/core';
import { useState } from 'react';
import { getElectronAPI } from '../../../ground/window/desktop-bridge';
import type { TabSummary } from './tab-summaries';

const WORKSPACE_TAB_DRAG_PREVIEW_ACCENT_RGB = '0 120 255';

interface DraggedTab {
  readonly tab: TabSummary;
  readonly width: number | null;
  readonly outside: boolean;
}

interface TabDragDeps {
  readonly tabs: readonly TabSummary[];
  readonly canDetach: boolean;
  readonly onDetach: (tab: TabSummary) => void;
  readonly onReorder: (tabId: string, overTabId: string) => void;
}

/** The ghost lies on the command bar, which no zoom scales: its place is one of the window. */
function isOutsideWindow({ active }: DragMoveEvent): boolean {
  const ghost = active.rect.current.translated;
  if (!ghost) return false;
  const middle = ghost.top + ghost.height / 2;
  return middle < 0 || middle > innerHeight || ghost.right < 0 || ghost.left > innerWidth;
}

/** Tabs are dragged to another place in the strip, or out of the window to get one of their own. */
export function useTabDrag({ tabs, canDetach, onDetach, onReorder }: TabDragDeps) {
  const [dragged, setDragged] = useState<DraggedTab | null>(null);
  const sensors = useSensors(useSensor(PointerSensor, { activationConstraint: { distance: 4 } }));
  const host = getElectronAPI();

  const finish = () => {
    setDragged(null);
    host?.setWorkspaceTabDragPreview(null);
  };
  return {
    dragged,
    context: {
      sensors,
      onDragStart({ active }: DragStartEvent) {
        const tab = tabs.find(({ id }) => id === active.id);
        if (!tab) return;
        setDragged({ tab, width: active.rect.current.initial?.width ?? null, outside: false });
        if (canDetach) {
          host?.setWorkspaceTabDragPreview({
            tabName: tab.name,
            accentRgb: WORKSPACE_TAB_DRAG_PREVIEW_ACCENT_RGB,
          });
        }
      },
      onDragMove(event: DragMoveEvent) {
        const outside = canDetach && isOutsideWindow(event);
        setDragged((current) => (current && current.outside !== outside ? { ...current, outside } : current));
      },
      onDragEnd({ active, over }: DragEndEvent) {
        const tab = tabs.find(({ id }) => id === active.id);
        const isOutside = canDetach && host?.isCursorOutsideWindow() === true;
        finish();
        if (tab && isOutside) onDetach(tab);
        else if (tab && over && over.id !== tab.id) onReorder(tab.id, String(over.id));
      },
      onDragCancel: finish,
    },
  };
}
