import { expect, test } from 'vitest';
import { applyInstrumentLinkUpdate } from './apply-link-update';
import type { InstrumentLinkUpdate } from './link-types';
import { setTabs } from './tab-operations';
import { removeWidget, switchWidgetLink } from './widget-operations';
import { INITIAL_WORKSPACE, selectActiveWidgetConfig, type WorkspaceState } from './workspace-state';
import type { WidgetConfig, WorkspaceItem } from './workspace-tab';

const OFF = { instrumentLinkEnabled: false };
const AU = { productUnd: 'au', expiration: '202612' };
const CU = { productUnd: 'cu', expiration: '202611' };

/** A tab with a widget of each type named, under its type as id. */
const desk = (widgets: Record<string, WidgetConfig>): WorkspaceState =>
  setTabs(INITIAL_WORKSPACE, [
    {
      id: 'tab',
      name: 'tab',
      icon: '',
      version: '',
      sort: 0,
      activeHotkeysWidgetId: '',
      widgets: Object.entries(widgets).map(
        ([type, config]): WorkspaceItem => ({ id: type, type, config, layout: { x: 0, y: 0, w: 4, h: 4 } }),
      ),
    },
  ]);

type Source = 'normal-widget-user' | 'ladder-user';
const product = (widgetId: string, selection = AU, source: Source = 'normal-widget-user', found = true) =>
  ({
    source,
    origin: { widgetId },
    value: {
      kind: 'product',
      selection,
      instrumentId: found ? selection.productUnd + selection.expiration.slice(2) : '',
    },
  }) as const satisfies InstrumentLinkUpdate;
const restore = (widgetId: string, found = true, ended = '') =>
  ({
    ...product(widgetId, AU, 'normal-widget-user', found),
    source: 'workspace-restore',
    hasEnded: (instrumentId: string) => instrumentId === ended,
  }) as const satisfies InstrumentLinkUpdate;
const instrument = (
  widgetId: string,
  instrumentId: string,
  source: Source = 'normal-widget-user',
  selection?: typeof AU,
) =>
  ({
    source,
    origin: { widgetId },
    value: { kind: 'instrument', instrumentId, ...(selection && { selection }) },
  }) as const satisfies InstrumentLinkUpdate;
const strip = (symbol: string, instrumentId: string) =>
  ({
    source: 'workspace-watchlist-user',
    origin: { kind: 'workspace-watchlist', symbol },
    value: { kind: 'product', selection: AU, instrumentId },
  }) as const satisfies InstrumentLinkUpdate;

const apply = (state: WorkspaceState, ...updates: InstrumentLinkUpdate[]) =>
  updates.reduce((current, update) => applyInstrumentLinkUpdate(current, update).state, state);
const link = (state: WorkspaceState) => state.instrumentLinkByTabId.tab;
const config = selectActiveWidgetConfig;

test('a product chosen in one widget reaches every linked one by its role', () => {
  const before = desk({
    chart: {},
    optionChain: {},
    advancedChart: OFF,
    ladderOrder: {},
    volatilityOptionChain: {},
    orders: {},
  });
  const after = apply(before, product('chart'));
  expect(link(after)).toEqual({
    productSelection: AU,
    effectiveInstrumentId: 'au2612',
    originWidgetId: 'chart',
    originWatchlistSymbol: null,
    updateSource: 'normal-widget-user',
    highlightRevision: 1,
  });
  for (const type of ['chart', 'optionChain', 'volatilityOptionChain'])
    expect(config(after, type)).toEqual(AU);
  expect(config(after, 'advancedChart')).toEqual(OFF);
  expect(config(after, 'ladderOrder')).toEqual({ selectedInstrumentId: 'au2612' });
  expect(config(after, 'orders')).toEqual({});
  expect(apply(after, product('chart'))).toBe(after);
});

test('the ladder follows the tab, but its own choice moves nothing else', () => {
  const linked = apply(desk({ chart: {}, ladderOrder: {} }), product('chart'));
  const own = apply(linked, instrument('ladderOrder', 'cu2611', 'ladder-user'));
  expect(config(own, 'ladderOrder')).toEqual({ selectedInstrumentId: 'cu2611' });
  expect([link(own), config(own, 'chart')]).toEqual([link(linked), AU]);
  expect(apply(linked, instrument('chart', 'cu2611', 'ladder-user'))).toBe(linked);
  expect(apply(linked, instrument('ladderOrder', 'cu2611'))).toBe(linked);
});

test('an instrument keeps, sets or clears the product of the tab', () => {
  const linked = apply(
    desk({ chart: {}, orders: {}, volatilityOptionChain: {}, ladderOrder: {} }),
    product('chart'),
  );
  const ofChain = apply(linked, instrument('volatilityOptionChain', 'cu2611', 'normal-widget-user', CU));
  expect(link(ofChain)).toMatchObject({
    productSelection: AU,
    effectiveInstrumentId: 'cu2611',
    highlightRevision: 2,
  });
  expect(config(ofChain, 'ladderOrder')).toEqual({ selectedInstrumentId: 'cu2611' });

  const known = apply(linked, instrument('orders', ' cu2611 ', 'normal-widget-user', CU));
  expect(link(known)).toMatchObject({ productSelection: CU, effectiveInstrumentId: 'cu2611' });
  expect(config(known, 'chart')).toEqual(CU);

  const unknown = apply(linked, instrument('orders', 'SPD x&y'));
  expect(link(unknown)).toMatchObject({ productSelection: null, effectiveInstrumentId: 'SPD x&y' });
  expect(config(unknown, 'chart')).toEqual(AU);
});

test('an unlinked widget changes itself alone', () => {
  const state = apply(
    desk({ chart: OFF, optionChain: {}, watchlist: OFF }),
    product('chart'),
    product('watchlist', CU),
  );
  expect(config(state, 'chart')).toEqual({ ...OFF, ...AU });
  expect([link(state), config(state, 'optionChain')]).toEqual([undefined, {}]);
});

test('a restored product lights nothing up and comes from widgets that show it themselves', () => {
  const start = desk({ chart: {}, watchlist: {} });
  const restored = apply(start, restore('chart'));
  expect(link(restored)).toMatchObject({ updateSource: 'workspace-restore', highlightRevision: 0 });
  expect(apply(start, restore('watchlist'))).toBe(start);
  const chosen = apply(restored, product('chart'));
  expect(link(chosen)).toMatchObject({ updateSource: 'normal-widget-user', highlightRevision: 0 });
  expect(apply(chosen, restore('chart'))).toBe(chosen);
});

test('a ladder stays on its saved contract as long as that trades, until the user chooses elsewhere', () => {
  const start = desk({ chart: {}, ladderOrder: { selectedInstrumentId: 'cu2611' } });
  const contractAfter = (...updates: InstrumentLinkUpdate[]) =>
    config(apply(start, ...updates), 'ladderOrder').selectedInstrumentId;
  expect(contractAfter(restore('chart'))).toBe('cu2611');
  expect(contractAfter(restore('chart', true, 'cu2611'))).toBe('au2612');
  expect(contractAfter(restore('chart'), product('chart'))).toBe('au2612');
});

test('a smile stays on the product that was chosen in it, until the user chooses elsewhere', () => {
  const start = desk({
    ...{ chart: {}, optionChain: CU },
    volatilityOptionChain: { productUnd: 'M', expiration: '202701' },
  });
  const productAfter = (...updates: InstrumentLinkUpdate[]) =>
    config(apply(start, ...updates), 'volatilityOptionChain').productUnd;
  expect(productAfter(restore('chart'))).toBe('M');
  expect(productAfter(restore('chart'), product('chart'))).toBe(AU.productUnd);
  // Only what sends its product to the others comes back on theirs.
  expect(config(apply(start, restore('chart')), 'optionChain')).toEqual(AU);
});

const START = desk({ chart: {}, volatility3d: {} });
test.each([
  ['a chart cannot show it', START, product('chart', AU, 'normal-widget-user', false), AU],
  ['an unlinked chart neither', desk({ chart: OFF }), product('chart', AU, 'normal-widget-user', false), AU],
  ['the strip has no contract for it', START, strip('au', ' '), AU],
  ['the strip names no symbol', START, strip('', 'au2612'), AU],
  ['a restore is nobody’s choice', START, restore('chart', false), undefined],
  [
    'a widget that could show it follows the tab instead',
    apply(START, product('chart', CU)),
    product('volatility3d', AU, 'normal-widget-user', false),
    AU,
  ],
])('a product without a contract changes nothing: %s', (_name, state, update, unresolved) => {
  const result = applyInstrumentLinkUpdate(state, update);
  expect(result.state).toBe(state);
  expect(result.unresolved).toEqual(unresolved);
});

test.each([{}, OFF])('a chain turns to a fund, and charts stay where they are: %o', (linked) => {
  const start = desk({ optionChain: linked, chart: CU });
  const fund = { productUnd: '510050', expiration: '202604' };
  const { state, unresolved } = applyInstrumentLinkUpdate(
    start,
    product('optionChain', fund, 'normal-widget-user', false),
  );
  expect(config(state, 'optionChain')).toEqual({ ...linked, ...fund });
  expect([unresolved, link(state), config(state, 'chart')]).toEqual([undefined, undefined, CU]);
});

test.each([
  [{}, undefined],
  [OFF, CU],
])(
  'without a login a pick ends the choice of the last session only where it held the widget: %o',
  (linked, left) => {
    const before = apply(desk({ chart: {}, volatility3d: linked }), product('chart', CU));
    const pick = product('volatility3d', AU, 'normal-widget-user', false);
    const after = apply(before, { ...pick, value: { ...pick.value, isWithoutLogin: true } });
    expect(config(after, 'volatility3d')).toEqual({ ...linked, ...AU });
    expect(link(after)?.productSelection).toEqual(left);
  },
);

test('the strip chooses for the tab even when no widget listens', () => {
  expect(link(apply(desk({ accountSummary: {} }), strip('au', 'au2612')))).toMatchObject({
    originWidgetId: null,
    originWatchlistSymbol: 'au',
    highlightRevision: 1,
  });
});

test('a widget that joins takes over the choice, and the last one to leave ends it', () => {
  const state = apply(
    desk({ chart: {}, ladderOrder: { ...OFF, selectedInstrumentId: 'cu2611' } }),
    product('chart'),
  );
  const joined = switchWidgetLink(state, 'ladderOrder', true);
  expect(config(joined, 'ladderOrder')).toEqual({
    instrumentLinkEnabled: true,
    selectedInstrumentId: 'au2612',
  });
  const left = switchWidgetLink(joined, 'chart', false);
  expect(link(left)).toMatchObject({ originWidgetId: null, effectiveInstrumentId: 'au2612' });
  expect(link(removeWidget(left, 'ladderOrder'))).toBeUndefined();
  expect(link(removeWidget(joined, 'chart'))).toMatchObject({ originWidgetId: null });
});
