/*
 * Connects one widget to the link its tab shares. Reading goes from the store's entry for the
 * active tab, through the widget's role, into instrumentLink; writing goes back through submit or
 * restore, which share one check of the tab. The role comes from the widget type, whether it is
 * linked from the widget itself.
 */
import { useMemo } from 'react';
import type {
  InstrumentLinkRole,
  InstrumentLinkUpdate,
  InstrumentLinkValue,
  WidgetInstrumentLink,
} from '../../../ground/desk/tabs/link-types';
import {
  getWidgetInstrumentLinkCapability,
  isWidgetInstrumentLinked,
} from '../../../ground/desk/tabs/widget-link';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import type { WidgetMember } from '../../../ground/desk/tabs/workspace-tab';

const isReceiver = (role: InstrumentLinkRole) => role === 'bidirectional' || role === 'receive-product';

/**
 * An instrument is accepted from every role but 'none'. Other kinds are also refused from
 * 'receive-only' and 'receive-product'.
 */
function canSubmit(role: InstrumentLinkRole, { kind }: InstrumentLinkValue): boolean {
  if (role === 'none') return false;
  return kind === 'instrument' || (role !== 'receive-only' && role !== 'receive-product');
}

export interface WidgetLinkState {
  /** Handed to the widget. */
  readonly instrumentLink: WidgetInstrumentLink;
  /** False for types that take no part in links: their frames have no switch. */
  readonly hasSwitch: boolean;
  readonly toggle: () => void;
}

/** How a widget takes part in what the widgets of its tab follow together. */
export function useWidgetInstrumentLink(widget: WidgetMember): WidgetLinkState {
  const role = getWidgetInstrumentLinkCapability(widget.type)?.role ?? 'none';
  const isLinked = isWidgetInstrumentLinked(widget);
  const widgetId = widget.id;
  const tabId = useWorkspaceStore((state) => state.activeTabId);
  // An unlinked widget selects undefined, so changes to the link don't render it again, and it
  // gets the empty defaults below, such as a highlightRevision of 0.
  const tabLink = useWorkspaceStore((state) =>
    isLinked && tabId !== null ? state.instrumentLinkByTabId[tabId] : undefined,
  );

  return useMemo(() => {
    const origin = { widgetId };
    // tabId is the tab of the render, activeTabId that of the moment of the call: a callback made
    // on tab A and called once B is active does nothing.
    const update = (change: InstrumentLinkUpdate) => {
      const { activeTabId, updateInstrumentLink } = useWorkspaceStore.getState();
      // What comes after the user has gone to another tab must not turn that one to another product.
      if (activeTabId === tabId) updateInstrumentLink(change);
    };
    const source = role === 'receive-only' ? 'ladder-user' : 'normal-widget-user';
    // The origin widget is passed on only to the roles 'bidirectional' and 'receive-product'; for
    // others it stays null.
    return {
      instrumentLink: {
        enabled: isLinked,
        productSelection: tabLink?.productSelection ?? null,
        effectiveInstrumentId: tabLink?.effectiveInstrumentId ?? '',
        originWidgetId: isReceiver(role) ? (tabLink?.originWidgetId ?? null) : null,
        originWatchlistSymbol: tabLink?.originWatchlistSymbol ?? null,
        updateSource: tabLink?.updateSource ?? null,
        highlightRevision: tabLink?.highlightRevision ?? 0,
        submit: (value) => {
          if (canSubmit(role, value)) update({ source, origin, value });
        },
        // Unlike submit, this doesn't ask canSubmit, so the role sets no limit; the check of the
        // tab still applies.
        restore: (value, hasEnded) => update({ source: 'workspace-restore', origin, value, hasEnded }),
      },
      hasSwitch: role !== 'none',
      toggle: () => useWorkspaceStore.getState().setWidgetInstrumentLinkEnabled(widgetId, !isLinked),
    };
  }, [isLinked, role, tabId, tabLink, widgetId]);
}
