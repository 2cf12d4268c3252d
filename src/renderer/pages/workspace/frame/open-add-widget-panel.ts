import { createContext } from 'react';

/** Opens the panel for adding widgets; given a widget, what is chosen there goes into its frame. */
export type OpenAddWidgetPanel = (mergeIntoWidgetId?: string) => void;

/** Null where nothing can be added. */
export const OpenAddWidgetPanelContext = createContext<OpenAddWidgetPanel | null>(null);
