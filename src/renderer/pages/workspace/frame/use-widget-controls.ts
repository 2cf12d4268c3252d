/*
 * Gathers the link state and the config of a widget into one object for its title bar, body and
 * menu.
 */
import { useMemo } from 'react';
import type { WidgetControlProps } from '../../../ground/desk/catalogue/widget-view';
import { useWidgetConfigWriter } from '../../../ground/desk/tabs/use-widget-config-writer';
import type { WidgetMember } from '../../../ground/desk/tabs/workspace-tab';
import { useWidgetInstrumentLink, type WidgetLinkState } from './use-widget-instrument-link';

export interface WidgetControls extends WidgetLinkState {
  /** What the widget's body, its controls and its menu entries are given. */
  readonly props: WidgetControlProps;
}

export function useWidgetControls(widget: WidgetMember, grouped: boolean): WidgetControls {
  const link = useWidgetInstrumentLink(widget);
  const { update } = useWidgetConfigWriter(widget.id);
  const { id, config } = widget;
  // The link is memoized by its own hook, so this object keeps its identity until an input
  // changes. Building either one afresh on each render would defeat that.
  return useMemo(
    () => ({
      ...link,
      props: {
        widgetId: id,
        config,
        grouped,
        onConfigChange: update,
        instrumentLink: link.instrumentLink,
      },
    }),
    [link, id, config, grouped, update],
  );
}
