/*
 * Lays out this window's tabs and connects them with the store, the saved layouts, dragging,
 * renaming and the two dialogs. Selecting goes straight to the store, while reordering,
 * duplicating and deleting go through the layouts hook. Closing from the menu or from the tab
 * itself takes one common path, which decides whether to ask first. The drag state feeds both the
 * tabs in the row and the ghost, which is rendered into the document's body.
 */
import { closestCenter, DndContext, DragOverlay } from '@dnd-kit/core';
import { horizontalListSortingStrategy, SortableContext } from '@dnd-kit/sortable';
import { useMemo, useState } from 'react';
import { createPortal } from 'react-dom';
import { SILENT_DRAGGING } from '@/components/data-table/drag-types';
import { useLifetime } from '@/ui/use-lifetime';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import { useNavigation, useWantedPathname } from '../../../ground/navigation/navigation';
import { DETACHED_TAB_ID } from '../../../ground/window/detached-tab';
import { useWorkspaceLayouts } from '../saving/use-workspace-layouts';
import workspace from '../workspace.page';
import { CloseTabDialog } from './CloseTabDialog';
import { RenameInput } from './RenameInput';
import { SaveTemplateDialog } from './SaveTemplateDialog';
import { SortableTabItem } from './SortableTabItem';
import { TabMenu } from './TabMenu';
import { createWorkspaceTabSummarySelector, type TabSummary } from './tab-summaries';
import { getWorkspaceTabsTrackWidth, getWorkspaceTabWidth } from './tab-widths';
import { useDetachTab } from './use-detach-tab';
import { useTabDrag } from './use-tab-drag';
import { useTabRename } from './use-tab-rename';
import { WorkspaceTabGhost } from './WorkspaceTabGhost';

/** The tabs of this window. */
export function WorkspaceTabsTrack() {
  // The factory runs once per mount, so later renders read the store through the same selector and
  // not through a fresh one.
  const tabs = useWorkspaceStore(useMemo(() => createWorkspaceTabSummarySelector(DETACHED_TAB_ID), []));
  const activeTabId = useWorkspaceStore((state) => state.activeTabId);
  const layouts = useWorkspaceLayouts();
  const { push } = useNavigation();
  // The store keeps its active tab on other pages too, so this is needed as well before a tab is
  // drawn as active.
  const isWorkspace = useWantedPathname() === workspace.path;
  const rename = useTabRename(tabs);
  const { detachingTabId, detach } = useDetachTab();
  // The tab that the closing dialog asks about, kept as a whole summary because the dialog shows
  // its name; null means no question is open.
  const [closing, setClosing] = useState<TabSummary | null>(null);
  // Null takes the dialog out of the tree, so its name field starts from the tab's name each time
  // it is opened.
  const [savedAsTemplate, setSavedAsTemplate] = useState<TabSummary | null>(null);
  // Belongs to the track and not to the dialog, so closing the dialog doesn't end the wait for a
  // template's outcome.
  const signal = useLifetime();
  const isMainWindow = !layouts.isDetachedWindow;
  // The main window keeps one.
  const canDetach = isMainWindow && tabs.length > 1;
  // The drag hook gets the same `canDetach` that governs the menu: with one tab left it is false
  // and the menu entry is disabled, with two in the main window it is true.
  const { dragged, context } = useTabDrag({
    tabs,
    canDetach,
    // A tab dragged out is detached with 'cursor', one sent out by the menu with 'beside', as
    // there is no drop point then.
    onDetach: (tab) => void detach(tab, 'cursor'),
    onReorder: (tabId, overTabId) => void layouts.reorderTabs(tabId, overTabId),
  });

  const select = (tabId: string) => {
    // The store is switched before the page, so the workspace already has the chosen tab when it
    // comes up.
    useWorkspaceStore.getState().switchTab(tabId);
    if (!isWorkspace) push(workspace.path);
  };
  const close = (tab: TabSummary) => {
    // Looks at the store at the moment of closing. A tab with one widget or more raises the
    // question; an empty one, or one no longer among the open tabs, goes on to deleteTab at once.
    const holdsWidgets = useWorkspaceStore
      .getState()
      .openTabs.some(({ id, widgets }) => id === tab.id && widgets.length > 0);
    if (holdsWidgets) setClosing(tab);
    else void layouts.deleteTab(tab.id);
  };

  // `dragged.outside` drives three things together: the dragged tab collapses, the others stop
  // shifting and the ghost fades out. They must change as one, or the row would show a gap or a
  // second copy of the tab.
  return (
    <DndContext {...context} collisionDetection={closestCenter} accessibility={SILENT_DRAGGING}>
      <SortableContext items={tabs as TabSummary[]} strategy={horizontalListSortingStrategy}>
        <div
          role="tablist"
          aria-label="工作区标签页"
          className="flex min-w-0 items-center gap-1"
          style={{ width: getWorkspaceTabsTrackWidth(tabs.length) }}
        >
          {tabs.map((tab) => (
            <TabMenu
              key={tab.id}
              onRename={() => rename.startEditing(tab)}
              onSaveAsTemplate={() => setSavedAsTemplate(tab)}
              {...(isMainWindow && {
                mainWindowActions: {
                  onDuplicate: () => void layouts.duplicateTab(tab.id),
                  // Uses `close` just like the tab's own button, so the menu can't delete a tab
                  // with widgets unasked.
                  onClose: () => close(tab),
                  onDetach: canDetach ? () => void detach(tab, 'beside') : undefined,
                },
              })}
            >
              <SortableTabItem
                tab={tab}
                width={getWorkspaceTabWidth(tabs.length)}
                active={isWorkspace && tab.id === activeTabId}
                nameField={rename.editingTabId === tab.id ? <RenameInput {...rename} /> : null}
                detached={!isMainWindow}
                disabled={layouts.isReorderingTabs}
                collapsed={
                  tab.id === detachingTabId || (dragged?.outside === true && dragged.tab.id === tab.id)
                }
                suppressTransform={dragged?.outside === true}
                onSelect={() => select(tab.id)}
                onRename={() => rename.startEditing(tab)}
                onClose={() => close(tab)}
              />
            </TabMenu>
          ))}
        </div>
      </SortableContext>
      {createPortal(
        <DragOverlay dropAnimation={null}>
          {dragged && <WorkspaceTabGhost tab={dragged.tab} width={dragged.width} hidden={dragged.outside} />}
        </DragOverlay>,
        document.body,
      )}
      <CloseTabDialog
        tab={closing}
        onCancel={() => setClosing(null)}
        onConfirm={(tabId) => void layouts.deleteTab(tabId)}
      />
      {savedAsTemplate && (
        <SaveTemplateDialog tab={savedAsTemplate} signal={signal} onClose={() => setSavedAsTemplate(null)} />
      )}
    </DndContext>
  );
}
