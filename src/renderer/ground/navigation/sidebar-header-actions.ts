import { createContext, use } from 'react';

export interface SidebarHeaderActionsHost {
  /** The surrounding sidebar has a slot for actions in its header. */
  available: boolean;
  /** That slot's element; null until it is on the page. */
  host: HTMLElement | null;
}

const HostContext = createContext<SidebarHeaderActionsHost | null>(null);

/** A sidebar panel publishes its header's slot; a control inside the panel renders itself there. */
export const SidebarHeaderActionsHostProvider = HostContext;

export const useSidebarHeaderActionsHost = (): SidebarHeaderActionsHost | null => use(HostContext);
