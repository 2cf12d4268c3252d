import type {
  HasEnded,
  InstrumentLinkUpdate,
  InstrumentOnlyLinkValue,
  ProductLinkValue,
  ProductSelection,
  TabInstrumentLink,
} from './link-types';
import {
  applyLinkValueToMembers,
  applyLinkValueToWidget,
  getWidgetInstrumentLinkCapability,
  isWidgetInstrumentLinked,
  sameProductSelection,
} from './widget-link';
import { findWidgetMember, mapWorkspaceMembers } from './widget-members';
import { getActiveTab, type WorkspaceState, withActiveWidgets, withInstrumentLink } from './workspace-state';
import type { WidgetMember, WorkspaceTab } from './workspace-tab';

export interface LinkUpdateResult {
  readonly state: WorkspaceState;
  /** The user's choice that failed, since it has no futures contract here. */
  readonly unresolved?: ProductSelection;
}

type Choice = Omit<TabInstrumentLink, 'highlightRevision'>;

/** Moves the linked widgets of the active tab, the sender included, to a new choice. */
export function applyInstrumentLinkUpdate(
  state: WorkspaceState,
  update: InstrumentLinkUpdate,
): LinkUpdateResult {
  const tab = getActiveTab(state);
  if (!tab) return { state };
  const instrumentId = update.value.instrumentId.trim();
  if (update.source === 'workspace-watchlist-user') {
    const { selection } = update.value;
    const symbol = update.origin.symbol;
    if ([instrumentId, selection.productUnd, selection.expiration, symbol].some((text) => !text.trim())) {
      return { state, unresolved: selection };
    }
    return {
      state: choose(state, tab, {
        productSelection: selection,
        effectiveInstrumentId: instrumentId,
        originWidgetId: null,
        originWatchlistSymbol: symbol,
        updateSource: update.source,
      }),
    };
  }

  const origin = findWidgetMember(tab.widgets, update.origin.widgetId);
  if (!origin) return { state };
  if (update.source === 'ladder-user') return { state: retargetLadder(state, tab, origin, instrumentId) };
  if (update.source === 'workspace-restore') {
    return { state: restoreProduct(state, tab, origin, { ...update.value, instrumentId }, update.hasEnded) };
  }
  const value = { ...update.value, instrumentId };
  if (value.kind === 'product') return applyProduct(state, tab, origin, value);
  return { state: applyInstrument(state, tab, origin, value) };
}

/** Whether the user has picked something for all linked widgets, not for one that keeps to itself. */
export function isTabChoice(state: WorkspaceState, { source, origin }: InstrumentLinkUpdate): boolean {
  if (source === 'workspace-watchlist-user') return true;
  const widget = findWidgetMember(getActiveTab(state)?.widgets ?? [], origin.widgetId);
  return source === 'normal-widget-user' && widget !== null && isWidgetInstrumentLinked(widget);
}

const roleOf = ({ type }: WidgetMember) => getWidgetInstrumentLinkCapability(type)?.role;

function retargetLadder(
  state: WorkspaceState,
  tab: WorkspaceTab,
  origin: WidgetMember,
  instrumentId: string,
) {
  if (roleOf(origin) !== 'receive-only' || !instrumentId) return state;
  return withMember(state, tab, origin, applyLinkValueToWidget(origin, instrumentId));
}

function applyProduct(
  state: WorkspaceState,
  tab: WorkspaceTab,
  origin: WidgetMember,
  { selection, instrumentId, isWithoutLogin = false }: ProductLinkValue,
): LinkUpdateResult {
  const role = roleOf(origin);
  if (role !== 'bidirectional' && role !== 'emit-product') return { state };
  if (!selection.productUnd || !selection.expiration) return { state };
  if (!instrumentId) {
    // What the tab was turned to in a session that has ended holds nobody; with the next login it finds a choice anew.
    const hasEnded = isWithoutLogin && isWidgetInstrumentLinked(origin);
    const current = hasEnded ? withInstrumentLink(state, tab.id, undefined) : state;
    if (!takesPickItself(current, tab, origin)) return { state, unresolved: selection };
    return { state: withMember(current, tab, origin, applyLinkValueToWidget(origin, undefined, selection)) };
  }
  if (!isWidgetInstrumentLinked(origin)) {
    return { state: withMember(state, tab, origin, applyLinkValueToWidget(origin, undefined, selection)) };
  }
  const choice = { productSelection: selection, effectiveInstrumentId: instrumentId };
  return {
    state: choose(state, tab, { ...choice, ...chosenIn(origin), updateSource: 'normal-widget-user' }),
  };
}

/** Nobody has chosen it now: a ladder stays on its own contract as long as that trades. */
function restoreProduct(
  state: WorkspaceState,
  tab: WorkspaceTab,
  origin: WidgetMember,
  { selection, instrumentId }: ProductLinkValue,
  hasEnded: HasEnded,
): WorkspaceState {
  if (roleOf(origin) !== 'bidirectional' || !isWidgetInstrumentLinked(origin)) return state;
  if (!selection.productUnd || !selection.expiration || !instrumentId) return state;
  const follows = (member: WidgetMember) => {
    const own = ownContractOf(member);
    // It may have left the product that its tab follows.
    const hasProduct = roleOf(member) === 'receive-product' && Boolean(member.config.productUnd);
    return isWidgetInstrumentLinked(member) && !hasProduct && (own === '' || hasEnded(own));
  };
  const choice = { productSelection: selection, effectiveInstrumentId: instrumentId };
  return choose(
    state,
    tab,
    { ...choice, ...chosenIn(origin), updateSource: 'workspace-restore' },
    selection,
    follows,
  );
}

/** Of a widget that keeps one beside what its tab follows; else empty. */
export function ownContractOf({ type, config }: WidgetMember): string {
  const own = config[getWidgetInstrumentLinkCapability(type)?.configKey ?? ''];
  return typeof own === 'string' ? own.trim() : '';
}

/**
 * Funds have no futures contract, and without a trading login no product has one. A widget that needs none shows
 * the pick all the same, unless the tab's own choice stands before it; those linked to it stay where they are.
 */
const takesPickItself = (state: WorkspaceState, tab: WorkspaceTab, origin: WidgetMember) =>
  getWidgetInstrumentLinkCapability(origin.type)?.needsNoContract === true &&
  !(isWidgetInstrumentLinked(origin) && state.instrumentLinkByTabId[tab.id]?.productSelection);

function applyInstrument(
  state: WorkspaceState,
  tab: WorkspaceTab,
  origin: WidgetMember,
  { instrumentId, selection }: InstrumentOnlyLinkValue,
): WorkspaceState {
  const role = roleOf(origin);
  if (role !== 'bidirectional' && role !== 'emit-instrument' && role !== 'receive-product') return state;
  if (!instrumentId || !isWidgetInstrumentLinked(origin)) return state;
  const sent = role === 'receive-product' ? undefined : selection;
  const kept =
    role === 'emit-instrument' ? null : (state.instrumentLinkByTabId[tab.id]?.productSelection ?? null);
  const choice: Choice = {
    productSelection: sent ?? kept,
    effectiveInstrumentId: instrumentId,
    ...chosenIn(origin),
    updateSource: 'normal-widget-user',
  };
  return choose(state, tab, choice, sent ?? null);
}

const chosenIn = ({ id }: WidgetMember) => ({ originWidgetId: id, originWatchlistSymbol: null });

const withMember = (
  state: WorkspaceState,
  { widgets }: WorkspaceTab,
  member: WidgetMember,
  changed: WidgetMember,
) =>
  withActiveWidgets(
    state,
    mapWorkspaceMembers(widgets, (other) => (other === member ? changed : other)),
  );

/** Makes the choice that of the tab and hands it, with the product `sent`, to every widget that follows. */
function choose(
  state: WorkspaceState,
  tab: WorkspaceTab,
  choice: Choice,
  sent: ProductSelection | null = choice.productSelection,
  follows = isWidgetInstrumentLinked,
): WorkspaceState {
  const { widgets, changed } = applyLinkValueToMembers(
    tab.widgets,
    follows,
    choice.effectiveInstrumentId,
    sent,
  );
  const current = state.instrumentLinkByTabId[tab.id];
  const isSameTarget =
    current !== undefined &&
    sameProductSelection(current.productSelection, choice.productSelection) &&
    current.effectiveInstrumentId === choice.effectiveInstrumentId;
  const isRestore = choice.updateSource === 'workspace-restore';
  const isSameOrigin =
    current?.originWidgetId === choice.originWidgetId &&
    current.originWatchlistSymbol === choice.originWatchlistSymbol &&
    (isRestore || current.updateSource === choice.updateSource);
  if (!changed && isSameTarget && isSameOrigin) return state;
  const revision = current?.highlightRevision ?? 0;
  const highlightRevision = isRestore || isSameTarget ? revision : revision + 1;
  return withInstrumentLink(withActiveWidgets(state, widgets), tab.id, { ...choice, highlightRevision });
}
