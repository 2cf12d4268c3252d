import type { InstrumentLinkCapability } from '../tabs/link-types';
import type { WidgetConfig } from '../tabs/workspace-tab';

export type WidgetCategory = 'market' | 'trading' | 'analysis';

type WidgetIcon = 'chart' | 'positions' | 'orders' | 'trades' | 'accountSummary' | 'infoRate' | 'watchlist';

interface WidgetSize {
  readonly w: number;
  readonly h: number;
}

/**
 * What a type of widget says of itself, in two files in the folder of its feature:
 *
 * - `<name>.widget.ts` exports these facts by default. Stored tabs, links and the grid need them at any time,
 *   so the file imports nothing but types.
 * - `<name>.widget-view.tsx`, beside it, exports a `WidgetView` by default: the body and what the widget puts
 *   into its frame. Its code is fetched when the widget is first shown.
 *
 * Both are found by their names. While the second is missing, the frame says that the widget is not there yet, and
 * the panel for adding widgets leaves it out.
 *
 * It needs two things more: its picture in `pages/workspace/previews/pictures.ts`, and in `skeleton-kind.ts` the shape
 * that keeps its place while it loads.
 */
export interface WidgetFacts {
  /** The key under which tabs store widgets of this type; never changes. */
  readonly type: string;
  /** The place among all widgets, from 1. */
  readonly order: number;
  readonly label: string;
  readonly description: string;
  readonly categories: readonly WidgetCategory[];
  readonly icon: WidgetIcon;
  /** The name of the picture in the panel for adding widgets. */
  readonly preview: string;
  /** The body is shown only while the trading session is ready. */
  readonly requiresTradingSession: boolean;
  /** Sizes in cells of the workspace grid. */
  readonly defaultSize: WidgetSize;
  readonly minSize: WidgetSize;
  readonly defaultConfig?: WidgetConfig;
  readonly instrumentLink: InstrumentLinkCapability;
  /** Offered in development only. */
  readonly forDevelopment?: true;
}
