/** What a widget keeps with its tab. Each widget owns its keys; the values are plain JSON. */
export type WidgetConfig = Readonly<Record<string, unknown>>;

/** A place on the grid in whole cells; `minW` and `minH` are the least size that the item may be given. */
export interface WidgetLayout {
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
  readonly minW?: number;
  readonly minH?: number;
}

/** A widget without a place of its own. */
export interface WidgetMember {
  readonly id: string;
  readonly type: string;
  readonly config: WidgetConfig;
}

export interface WorkspaceWidget extends WidgetMember {
  readonly layout: WidgetLayout;
}

/** One frame that shows two or more widgets as tabs. */
export interface WidgetGroup {
  readonly id: string;
  readonly kind: 'group';
  readonly layout: WidgetLayout;
  readonly activeWidgetId: string;
  readonly members: readonly WidgetMember[];
}

export type WorkspaceItem = WorkspaceWidget | WidgetGroup;

/** One tab of the desk; the service stores it as a layout under the same id. */
export interface WorkspaceTab {
  readonly id: string;
  readonly name: string;
  readonly icon: string;
  readonly version: string;
  readonly sort: number;
  readonly widgets: readonly WorkspaceItem[];
  readonly activeHotkeysWidgetId: string;
  readonly templateId?: string;
}

/** The new place of the top-level item `i`. */
export interface LayoutPatch {
  readonly i: string;
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
}

/** Every tab is a grid of 24 by 24 cells; the margin, in pixels, is also the inset of the canvas. */
export const WORKSPACE_GRID = { column: 24, row: 24, margin: 4 } as const;

export const MAX_OPEN_TABS = 8;

export const canOpenMoreTabs = (count: number) => count < MAX_OPEN_TABS;

/** Begins the id of the passing tab in which a template is edited. */
export const TEMPLATE_EDITOR_TAB_PREFIX = '__template-editor__';
