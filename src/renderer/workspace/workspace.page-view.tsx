import { useEffect } from 'react';
import { HealthNotice } from '../trading/health/HealthNotice';
import { AddWidgetPopover } from './add-panel/AddWidgetPopover';
import { useAddWidgetPanel } from './add-panel/use-add-widget-panel';
import { OpenAddWidgetPanelContext } from './frame/open-add-widget-panel';
import { TradingAccountButton } from './page/TradingAccountButton';
import { WorkspaceDrawingArea } from './page/WorkspaceDrawingArea';
import { getActiveTab, type WorkspaceState } from './tabs/workspace-state';
import { useWorkspaceStore } from './tabs/workspace-store';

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
        <div className="flex h-9 shrink-0 items-center gap-2 border-b bg-card px-2">
          <div className="flex min-w-0 flex-1 flex-wrap gap-x-4 overflow-hidden">
            <HealthNotice />
          </div>
          <AddWidgetPopover panel={panel} />
          <TradingAccountButton />
        </div>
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
