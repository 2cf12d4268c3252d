// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import { expect, it } from 'vitest';
import type { Instrument } from '@/ctp-trading/records/catalog';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { applyInstrumentLinkUpdate } from '../../ground/desk/tabs/apply-link-update';
import { tellTabChoice } from '../../ground/desk/tabs/tab-choices';
import { setTabs } from '../../ground/desk/tabs/tab-operations';
import { INITIAL_WORKSPACE, selectActiveWidgetConfig } from '../../ground/desk/tabs/workspace-state';
import { changeChartMemory } from './chart/chart-settings';
import { resolveAdvancedChartInstrumentLink } from './chart-link';
import { useChartContract } from './use-chart-contract';

it('shows a picked option until the widget leaves the link and comes back, and a linked one after it has left', () => {
  const { result, rerender } = renderHook(
    (input) => useChartContract({ ownerId: 'tab/chart', widgetId: 'chart', ...input }),
    {
      initialProps: { isLinked: true, followed: 'M202609', own: 'M202609' },
    },
  );
  const shown = (isLinked: boolean, followed = 'M202609') => {
    rerender({ isLinked, followed, own: 'M202609' });
    return result.current.symbol;
  };
  act(() => changeChartMemory('tab/chart', { pick: { symbol: 'M2609C3000', isLinked: true } }));
  expect([shown(true), shown(false), shown(true)]).toEqual(['M2609C3000', 'M2609C3000', 'M202609']);

  expect([shown(true, 'M2609P2900'), shown(false), shown(true)]).toEqual([
    'M2609P2900',
    'M2609P2900',
    'M202609',
  ]);

  act(() => changeChartMemory('tab/chart', { pick: { symbol: 'M2609C3000', isLinked: true } }));
  act(() => tellTabChoice('positions'));
  expect(result.current).toEqual({ symbol: 'M202609', isPicked: false });
});

it('turns the widgets of its tab to the month of the contract that is picked in it', () => {
  const layout = { x: 0, y: 0, w: 4, h: 4 };
  const months = ['202605', '202609'];
  const widgets = ['advancedChart', 'chart'].map((type) => ({
    ...{ id: type, type, layout },
    config: { productUnd: 'M', expiration: '202605' },
  }));
  const tab = { id: 'tab', name: '', icon: '', version: '', sort: 0, activeHotkeysWidgetId: '', widgets };
  const product = {
    ...{ productUnd: 'M', productOpt: 'M', symbolId: 'OPT_DCE_M', symbolUnd: 'FUT_DCE_M', isETF: false },
    availableExpirations: months.map((exp) => ({ exp, expDate: `${exp}07` })),
  } as ProductProfile;
  const instruments = months.map((month) => ({ instrumentId: `m${month.slice(2)}`, productId: 'm' }));
  const value = resolveAdvancedChartInstrumentLink('M2609C3000', [product], instruments as Instrument[])!;
  const { state } = applyInstrumentLinkUpdate(setTabs(INITIAL_WORKSPACE, [tab]), {
    ...{ source: 'normal-widget-user', value },
    origin: { widgetId: 'advancedChart' },
  });
  expect(selectActiveWidgetConfig(state, 'chart')).toEqual({ productUnd: 'M', expiration: '202609' });
  expect(state.instrumentLinkByTabId.tab?.effectiveInstrumentId).toBe('m2609');
});
