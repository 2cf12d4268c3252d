import { followDetachedTabs, serveDetachedWindow, type TabWindowsHost } from '../windows/detached-windows';
import { createDeskKeeper, type DeskKeeper, type DeskKeeperDeps } from './desk-keeper';
import { INITIAL_DESK_STATUS } from './desk-status';

export interface OpenDesk {
  readonly keeper: DeskKeeper;
  readonly close: () => void;
}

/** Loads the desk of a window and looks after it until it is closed. Outside the desktop shell there is no host. */
export function openDesk(deps: DeskKeeperDeps & { readonly host: TabWindowsHost | null }): OpenDesk {
  const { host, store, status, detachedTabId, timer } = deps;
  status.setState(INITIAL_DESK_STATUS);
  const keeper = createDeskKeeper(deps);
  let release = () => {};
  let known = Promise.resolve();
  if (host && detachedTabId !== null) {
    release = serveDetachedWindow({ tabId: detachedTabId, host, store, status, keeper, timer });
  } else if (host) {
    // Before the first list: a tab that stands in another window must not be shown and saved here for a moment.
    ({ known, stop: release } = followDetachedTabs(host, store, keeper));
  }
  let closed = false;
  void known.then(() => {
    if (!closed) void keeper.load();
  });
  return {
    keeper,
    close() {
      closed = true;
      release();
      keeper.stop();
    },
  };
}
