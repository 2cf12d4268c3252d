// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { sampleInstrument } from '@/ctp-trading/testing/sample-records';
import { getWorkspaceMembers } from '../../../ground/desk/tabs/widget-members';
import { getActiveTab } from '../../../ground/desk/tabs/workspace-state';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import { useWidgetInstrumentLink } from '../../../pages/workspace/frame/use-widget-instrument-link';
import { profilesOf } from '../../search/testing-profiles';
import { useWorkspaceProductSelection } from './use-workspace-product-selection';

const PROFILES = profilesOf(['AU', '沪金', ['202704', '202706']], ['CU', '沪铜', ['202705']]);
const catalogue = vi.hoisted(() => ({ instruments: [] as unknown[] }));
vi.mock('../product-runtime', () => ({
  useProductProfilesQuery: () => ({ data: PROFILES, isLoading: false }),
  useFutureProductProfiles: () => ({ data: undefined, isLoading: false }),
}));
vi.mock('../../trading/provider/hooks', () => ({
  useCtpTradingState: (select: (state: typeof catalogue) => unknown) => select(catalogue),
  useCtpTradingSnapshot: () => () => catalogue,
}));

const future = (instrumentId: string) =>
  sampleInstrument({ instrumentId, productId: instrumentId.slice(0, 2) });
const widget = (id: string, type: string, config = {}) => ({
  id,
  type,
  config,
  layout: { x: 0, y: 0, w: 4, h: 4 },
});
const link = () => useWorkspaceStore.getState().instrumentLinkByTabId.tab;

/** A widget's title bar, as its frame draws it. */
const showWidget = (id: string) =>
  renderHook(() => {
    const member = useWorkspaceStore(
      (state) => getWorkspaceMembers(getActiveTab(state)?.widgets ?? []).find((one) => one.id === id)!,
    );
    return useWorkspaceProductSelection(useWidgetInstrumentLink(member).instrumentLink, id);
  });

afterEach(cleanup);

test('the chart gives the tab its product as soon as there is a contract, and others follow what a user picks', () => {
  const widgets = [widget('chain', 'optionChain', { productUnd: 'CU' }), widget('chart', 'chart')];
  const tab = { id: 'tab', name: '', icon: '', version: '', sort: 0, widgets, activeHotkeysWidgetId: '' };
  useWorkspaceStore.setState({ openTabs: [tab], activeTabId: 'tab', instrumentLinkByTabId: {} });
  const chain = showWidget('chain');
  const chart = showWidget('chart');
  expect(link()).toBeUndefined();
  expect(chain.result.current.productUnd).toBe('CU');

  catalogue.instruments = [future('au2704'), future('au2706'), future('cu2705')];
  act(() => chart.rerender());
  expect(link()).toMatchObject({ effectiveInstrumentId: 'au2704', updateSource: 'workspace-restore' });
  expect(chain.result.current).toMatchObject({ productUnd: 'AU', productHighlightKey: null });

  act(() => chain.rerender());
  act(() => chain.result.current.setProductSelection(PROFILES[0]!, '202706'));
  expect(chart.result.current).toMatchObject({
    activeExpiration: '202706',
    productHighlightKey: 'AU:202706:1',
  });
  expect(chain.result.current.productHighlightKey).toBeNull();
});
