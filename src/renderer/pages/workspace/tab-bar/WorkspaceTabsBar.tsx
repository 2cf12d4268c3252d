import { use, useEffect } from 'react';
import { layoutsChangedTopic } from '@/http/workspace/workspace-contract';
import { RealtimeContext } from '@/shared-realtime/realtime-context';
import { useAuthStore } from '../../../ground/session/auth-store';
import { DETACHED_TAB_ID } from '../../../ground/window/detached-tab';
import { getDeskKeeper, openWindowDesk } from '../saving/window-desk';
import { DeskNotice } from './DeskNotice';
import { NewTabButton } from './NewTabButton';
import { TradingDeskLabel } from './TradingDeskLabel';
import { WorkspaceTabsTrack } from './WorkspaceTabsTrack';

/** Looks after the desk of the signed-in user for as long as the window shows the tabs. */
function useDesk(): void {
  const userId = useAuthStore((state) => (state.isAuthenticated ? state.user?.id : undefined));
  const topicUserId = useAuthStore((state) => state.user?.access?.userId);
  const realtime = use(RealtimeContext);
  useEffect(() => (userId === undefined ? undefined : openWindowDesk()), [userId]);
  useEffect(() => {
    if (!realtime || topicUserId === undefined) return;
    const undo = [
      realtime.subscribeTopic(layoutsChangedTopic(topicUserId), ({ data }) =>
        getDeskKeeper()?.onLayoutsChanged(data),
      ),
      // Nobody repeats the notices that are sent meanwhile.
      realtime.onLinkLost(() => getDeskKeeper()?.onLinkLost()),
      realtime.onLinked(() => getDeskKeeper()?.onLinked()),
    ];
    return () => {
      for (const release of undo) release();
    };
  }, [realtime, topicUserId]);
}

/** The workspace's tabs in the command bar of every signed-in window. */
export function WorkspaceTabsBar() {
  useDesk();
  const isMainWindow = DETACHED_TAB_ID === null;
  return (
    <div className="flex min-w-0 flex-1 items-center gap-2.5">
      {isMainWindow && <TradingDeskLabel />}
      <WorkspaceTabsTrack />
      {isMainWindow && <NewTabButton />}
      <DeskNotice />
    </div>
  );
}
