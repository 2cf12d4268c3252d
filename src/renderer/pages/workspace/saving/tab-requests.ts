import { isFateUnknown } from '@/http/client/api-error';
import { TEMPLATE_EDITOR_TAB_PREFIX } from '../../../ground/desk/tabs/workspace-tab';
import type { AutoSave, AutoSaveDeps } from './auto-save';
import type { DeskStatus } from './desk-status';
import type { TrackedLayouts } from './tracked-layouts';

export interface TabActionsDeps extends Pick<AutoSaveDeps, 'store' | 'status'> {
  readonly layouts: TrackedLayouts;
  readonly autoSave: AutoSave;
  /** The tabs that the service may have deleted for this window without an answer. */
  readonly deletedHere: Set<string>;
  readonly refetch: () => void;
  /** How often the user has pressed a key or button in this window. */
  readonly readPresses: () => number;
  /** Shows the user what failed. */
  readonly tell: (title: string) => void;
  /** For what is kept elsewhere of a tab that is gone for good. */
  readonly onTabDeleted: (tabId: string) => void;
  /** For what a copy takes over beside the widgets' settings. */
  readonly onTabCopied: (tabId: string, copyId: string) => void;
}

type BusyFlag = 'isCreatingTab' | 'isDeletingTab' | 'isReorderingTabs';

export type TabRequests = ReturnType<typeof createTabRequests>;

/** What all actions on tabs have in common. */
export function createTabRequests({ store, status, layouts, refetch, tell }: TabActionsDeps) {
  const openTabs = () => store.getState().openTabs;

  /** Raises the flag until the work has ended. */
  async function during<Result>(flag: BusyFlag, work: () => Promise<Result>): Promise<Result> {
    const set = (busy: boolean) => status.setState({ [flag]: busy } as Pick<DeskStatus, BusyFlag>);
    set(true);
    try {
      return await work();
    } finally {
      set(false);
    }
  }

  return {
    openTabs,
    during,
    /** What has become of a lost request, the list knows. */
    tellFailure(title: string, error: unknown): void {
      tell(isFateUnknown(error) ? '操作结果未知，正在重新加载标签页' : title);
      refetch();
    },
    /** Tells the service the order that the tabs have here. */
    sendOrder: () =>
      during('isReorderingTabs', () =>
        layouts.sort(
          openTabs()
            .filter(({ id }) => !id.startsWith(TEMPLATE_EDITOR_TAB_PREFIX))
            .map(({ id, sort }) => ({ id, sort })),
        ),
      ),
  };
}
