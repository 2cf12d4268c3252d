import { useEffect } from 'react';
import { getActiveTab, type WorkspaceState } from '../../ground/desk/tabs/workspace-state';
import { useWorkspaceStore } from '../../ground/desk/tabs/workspace-store';
import { AddWidgetPopover } from './add-panel/AddWidgetPopover';
import { useAddWidgetPanel } from './add-panel/use-add-widget-panel';
import { OpenAddWidgetPanelContext } from './frame/open-add-widget-panel';
import { AccountSheetTrigger } from './page/AccountSheetTrigger';
import { WorkspaceDrawingArea } from './page/WorkspaceDrawingArea';
import { WorkspaceWatchlistStrip } from './strip/WorkspaceWatchlistStrip';

/** The active tab while it holds no widgets. */
function selectEmptyTabId(state: WorkspaceState): string | null {
  const tab = state.tabsHydrated ? getActiveTab(state) : undefined;
  return tab?.widgets.length === 0 ? tab.id : null;
}

/** The trader's desk. */
export default function WorkspacePage() {
  const panel = useAddWidgetPanel();
  const emptyTabId = useWorkspaceStore(selectEmptyTabId);
  const { open } = panel;
  useEffect(() => {
    if (emptyTabId !== null) open();
  }, [emptyTabId, open]);

  return (
    <OpenAddWidgetPanelContext value={open}>
      <main className="flex h-full flex-col select-text [app-region:no-drag]">
        <WorkspaceWatchlistStrip
          actions={
            <>
              <AddWidgetPopover panel={panel} />
              <AccountSheetTrigger />
            </>
          }
        />
        <WorkspaceDrawingArea
          previewWidgetType={panel.previewType}
          mergeIntoWidgetId={panel.mergeTargetId}
          showsCells={emptyTabId !== null || panel.isOpen}
          onAddWidgetReady={panel.registerAdd}
        />
      </main>
    </OpenAddWidgetPanelContext>
  );
}
