// @vitest-environment happy-dom
import { act, cleanup, render } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { sampleInstrument } from '@/ctp-trading/testing/sample-records';
import type { WidgetControlProps } from '../../ground/desk/catalogue/widget-view';
import { selectActiveWidgetConfig } from '../../ground/desk/tabs/workspace-state';
import { useWorkspaceStore } from '../../ground/desk/tabs/workspace-store';
import type { WidgetMember } from '../../ground/desk/tabs/workspace-tab';
import { useWidgetInstrumentLink } from '../../pages/workspace/frame/use-widget-instrument-link';
import { profilesOf } from '../search/testing-profiles';
import { AnalysisProductSelector } from './AnalysisProductSelector';

const PROFILES = profilesOf(
  ['AU', '沪金', ['202704']],
  ['CU', '沪铜', ['202705']],
  ['AG', '沪银', ['202706']],
);
const seen = vi.hoisted(() => ({ pick: (_profile: unknown, _expiration?: string) => {} }));
vi.mock('../products/selector/ProductSelector', () => ({
  ProductSelector: ({ onSelect }: { onSelect: typeof seen.pick }) => {
    seen.pick = onSelect;
    return null;
  },
}));
vi.mock('../products/product-runtime', () => ({
  useProductProfilesQuery: () => ({ data: PROFILES, isLoading: false }),
  useFutureProductProfiles: () => ({ data: undefined, isLoading: false }),
}));
const CATALOGUE = ['au2704', 'ag2706'].map((instrumentId) =>
  sampleInstrument({ instrumentId, productId: instrumentId.slice(0, 2) }),
);
const trading = { instruments: CATALOGUE };
vi.mock('../trading/provider/hooks', () => ({
  useCtpTradingState: (select: (state: object) => unknown) => select(trading),
  useCtpTradingSnapshot: () => () => trading,
}));

afterEach(() => {
  cleanup();
  trading.instruments = CATALOGUE;
});

function Header({ member }: { member: WidgetMember }) {
  const { id: widgetId, config } = member;
  const { instrumentLink } = useWidgetInstrumentLink(member);
  const { updateWidgetConfig } = useWorkspaceStore.getState();
  const props = { widgetId, config, instrumentLink } as WidgetControlProps;
  return <AnalysisProductSelector {...props} onConfigChange={(next) => updateWidgetConfig(widgetId, next)} />;
}

function pickIn(type: string, product: number): unknown {
  const config = { productUnd: 'AU', expiration: '202704' };
  const member = { id: 'widget', type, config, layout: { x: 0, y: 0, w: 4, h: 4 } };
  const tab = { id: 'tab', name: '', icon: '', version: '', sort: 0, activeHotkeysWidgetId: '' };
  const link = {
    productSelection: config,
    effectiveInstrumentId: 'au2704',
    originWidgetId: null,
    originWatchlistSymbol: null,
    updateSource: 'normal-widget-user',
    highlightRevision: 0,
  } as const;
  useWorkspaceStore.setState({
    openTabs: [{ ...tab, widgets: [member] }],
    activeTabId: 'tab',
    instrumentLinkByTabId: { tab: link },
  });
  render(<Header member={member} />);
  act(() => seen.pick(PROFILES[product]));
  return selectActiveWidgetConfig(useWorkspaceStore.getState(), 'widget').productUnd;
}

it.each([
  ['volatility2dGrid', 'a product that its tab takes', 2, 'AG'],
  ['volatility2dGrid', 'not one that its tab refuses', 1, 'AU'],
])('keeps in %s %s', (type, _, product, kept) => {
  expect(pickIn(type, product)).toBe(kept);
});

it('turns to a product also when the trading session in which its tab was turned to another has ended', () => {
  trading.instruments = [];
  expect(pickIn('volatility2dGrid', 2)).toBe('AG');
  expect(useWorkspaceStore.getState().instrumentLinkByTabId).toEqual({});
});
