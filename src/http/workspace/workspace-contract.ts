/** The tabs of a signed-in user's workspace, and the templates for new ones. */
export const WORKSPACE_PATHS = {
  /** GET: all, in their order. POST: a new one. */
  layouts: 'tarvik/layouts',
  layout: 'tarvik/layouts/:id',
  /** PUT `{orders: [{id, sort}]}` */
  layoutsSort: 'tarvik/layouts/sort',
  templates: 'tarvik/templates',
  template: 'tarvik/templates/:id',
  /** POST `{layoutId, name}` */
  templatesFromLayout: 'tarvik/templates/from-layout',
  /** POST `{code}`: another user's template by its id; 404 when nobody has it. */
  templatesImport: 'tarvik/templates/import',
} as const;

/** What a layout and a template have in common. The service keeps widgets, and fields it does not know, as they are. */
interface LayoutContent {
  name: string;
  icon: string;
  version: string;
  activeHotkeysWidgetId: string;
  widgets: unknown[];
}

/** Body of a layout's creation and update. */
export interface LayoutBody extends LayoutContent {
  sort: number;
  /** Only when it is created. */
  templateId?: string;
}

export interface LayoutRecord extends LayoutBody {
  id: string;
}

/** Body of a template's update. */
export type TemplateBody = LayoutContent;

/** Its id is the four-character code by which others import it. */
export interface TemplateRecord extends LayoutContent {
  id: string;
}

/** Tells the other devices of a user that the stored layouts changed. */
export const layoutsChangedTopic = (userId: number): string => `zent/user/${userId}/tarvik/layouts/changed`;

/** What is published there. */
export interface LayoutsChangedNotice {
  /** `X-Client-Id` of the request that changed them. */
  sourceClientId: string;
}
