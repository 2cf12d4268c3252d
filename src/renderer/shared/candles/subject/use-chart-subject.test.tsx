// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { sampleInstrument } from '@/ctp-trading/testing/sample-records';
import { findWidgetMember } from '../../../ground/desk/tabs/widget-members';
import { takeTabLook } from '../../../ground/desk/tabs/widget-memory';
import { getActiveTab } from '../../../ground/desk/tabs/workspace-state';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import { useWidgetInstrumentLink } from '../../../pages/workspace/frame/use-widget-instrument-link';
import { profilesOf } from '../../search/testing-profiles';
import { useChartSubject } from './use-chart-subject';

const PROFILES = profilesOf(['M', '豆粕', ['202605', '202609']]);
const catalogue = vi.hoisted(() => ({ instruments: [] as unknown[] }));
vi.mock('../../products/product-runtime', () => ({
  useProductProfilesQuery: () => ({ data: PROFILES, isLoading: false }),
  useFutureProductProfiles: () => ({ data: PROFILES, isLoading: false }),
}));
vi.mock('../../trading/provider/hooks', () => ({
  useCtpTradingState: (select: (state: typeof catalogue) => unknown) => select(catalogue),
  useCtpTradingSnapshot: () => () => catalogue,
}));

afterEach(() => {
  cleanup();
  useWorkspaceStore.getState().setTabs([]);
});

it('stays on the option that it shows when it leaves the link, until something is picked in it', () => {
  catalogue.instruments = ['m2605', 'm2609', 'm2609-C-3250'].map((instrumentId) =>
    sampleInstrument({ instrumentId, productId: 'm' }),
  );
  const layout = { x: 0, y: 0, w: 4, h: 4 };
  const config = { productUnd: 'M', expiration: '202605' };
  const widgets = ['chart', 'positions'].map((type) => ({ id: type, type, config, layout }));
  const tab = { id: 'tab', name: '', icon: '', version: '', sort: 0, widgets, activeHotkeysWidgetId: '' };
  const desk = useWorkspaceStore.getState();
  desk.setTabs([tab]);
  const { result } = renderHook(() => {
    const member = useWorkspaceStore((state) => findWidgetMember(getActiveTab(state)!.widgets, 'chart')!);
    return useChartSubject(useWidgetInstrumentLink(member).instrumentLink, 'chart');
  });
  const shown = () => result.current.subject?.optionId || result.current.subject?.underlyingId;
  const pickPosition = (instrumentId: string, expiration: string) =>
    act(() =>
      desk.updateInstrumentLink({
        source: 'normal-widget-user',
        origin: { widgetId: 'positions' },
        value: { kind: 'instrument', instrumentId, selection: { productUnd: 'M', expiration } },
      }),
    );
  expect(shown()).toBe('m2605');

  pickPosition('m2609-C-3250', '202609');
  act(() => desk.setWidgetInstrumentLinkEnabled('chart', false));
  pickPosition('m2605', '202605');
  expect(shown()).toBe('m2609-C-3250');
  // A copy of the tab, or its own window, shows the same.
  expect(takeTabLook('tab').chart).toMatchObject({ 'linked-contract': { value: 'm2609-C-3250' } });

  act(() => result.current.product.setProductSelection(PROFILES[0]!, '202609'));
  expect(shown()).toBe('m2609');
  act(() => desk.setWidgetInstrumentLinkEnabled('chart', true));
  expect(shown()).toBe('m2605');
});
