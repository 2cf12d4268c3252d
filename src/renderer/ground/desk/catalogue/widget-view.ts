import type { ComponentType } from 'react';
import type { WidgetInstrumentLink } from '../tabs/link-types';
import type { WidgetConfig } from '../tabs/workspace-tab';

export interface WidgetBodyProps {
  readonly widgetId: string;
  readonly config: WidgetConfig;
  /** Replaces the whole config of this widget. */
  readonly onConfigChange: (config: WidgetConfig) => void;
  readonly instrumentLink: WidgetInstrumentLink;
}

export interface WidgetControlProps extends WidgetBodyProps {
  /** The widget is one of several in its frame. */
  readonly grouped: boolean;
}

/** What a widget shows, exported by default from `<name>.widget-view.tsx`. */
export interface WidgetView {
  readonly Body: ComponentType<WidgetBodyProps>;
  /** Controls in the title bar; in a group they always stand at its end. */
  readonly HeaderActions?: ComponentType<WidgetControlProps>;
  /** "end" when absent */
  readonly headerActionsPlacement?: 'end' | 'center' | 'title';
  /** Controls at the right end of the title bar, left out in a group. */
  readonly HeaderEndActions?: ComponentType<WidgetControlProps>;
  /** The widget's own entries in its menu. */
  readonly MoreMenuItems?: ComponentType<WidgetControlProps>;
}
