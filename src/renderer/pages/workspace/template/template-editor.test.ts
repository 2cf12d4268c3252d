import { expect, it, vi } from 'vitest';
import type { Instrument } from '@/ctp-trading/records/catalog';
import type { PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import { DEFAULT_TRADING_STATE } from '@/ctp-trading/state/trading-state';
import type { TemplateRecord } from '@/http/workspace/workspace-contract';
import { patchMemberConfig } from '../../../ground/desk/tabs/widget-members';
import type { WorkspaceWidget } from '../../../ground/desk/tabs/workspace-tab';
import type { TradingCore } from '../../../shared/trading/provider/trading-core';
import { createEditorTab, isEdited } from './template-editor-tab';
import { createWatchOnlyCore } from './watch-only-core';
import { findExcess } from './widget-limit';

const widget = (id: string, type: string, config = {}) => ({
  id,
  type,
  config,
  layout: { x: 0, y: 0, w: 4, h: 4 },
});

const template: TemplateRecord = {
  id: 'AB12',
  name: '波动率',
  icon: 'LAYOUT',
  version: '1.0.0',
  activeHotkeysWidgetId: '',
  widgets: [
    widget('chain', 'optionChain', { productUnd: 'au', expiration: '202606' }),
    widget('ladder', 'ladderOrder', { volume: 1 }),
    widget('free', 'chart', { productUnd: 'au', instrumentLinkEnabled: false }),
    { id: 'broken', type: 'chart' },
  ],
};

it.each([
  ['the link turns the widgets that follow it', 'chain', { productUnd: 'cu', expiration: '202607' }, false],
  ['the link gives the ladder a contract', 'ladder', { selectedInstrumentId: 'cu2607' }, false],
  ['the user sets a volume', 'ladder', { volume: 2 }, true],
  ['the user takes a widget out of the link', 'chain', { instrumentLinkEnabled: false }, true],
  ['the user turns a widget that follows nothing', 'free', { productUnd: 'cu' }, true],
])('tells edits from what the link does by itself: %s', (_name, id, config, edited) => {
  const { widgets } = createEditorTab(template);
  expect(widgets.map((item) => item.id)).toEqual(['chain', 'ladder', 'free']);
  const now = widgets.map((item) =>
    item.id === id
      ? ({ ...item, ...patchMemberConfig(item as WorkspaceWidget, config) } as WorkspaceWidget)
      : item,
  );
  expect(isEdited(widgets, now)).toBe(edited);
});

it('counts the members of groups for the most widgets that a template may open', () => {
  const singles = Array.from({ length: 98 }, (_, index) => widget(`${index}`, 'chart'));
  const group = (...ids: string[]) => ({
    ...{ id: 'group', kind: 'group', layout: { x: 0, y: 0, w: 4, h: 4 }, activeWidgetId: ids[0] },
    members: ids.map((id) => ({ id, type: 'chart', config: {} })),
  });
  expect(findExcess({ widgets: [...singles, group('a', 'b')] })).toBeUndefined();
  expect(findExcess({ widgets: [...singles, group('a', 'b', 'c')] })).toContain('101');
});

it('lets nothing out of the editor that places, changes or cancels an order', async () => {
  const sent = vi.fn();
  const looked = vi.fn();
  const refused = vi.fn();
  const instruments = [{ instrumentId: 'cu2607', exchangeId: 'SHFE' } as Instrument];
  const tradingState = { ...DEFAULT_TRADING_STATE, isLoggedIn: true, wsStatus: 'connected', instruments };
  const core = {
    store: { getState: () => tradingState },
    actions: { cancelOrder: sent, cancelAllOrders: sent, somethingNew: sent, refreshOrders: looked },
  } as unknown as TradingCore;
  const { actions, orderEntry } = createWatchOnlyCore(core, refused);

  const order = { instrumentId: 'cu2607', exchangeId: 'SHFE', direction: 'LONG', offset: 'OPEN' } as const;
  const input = { ...order, priceType: 'LIMIT', price: 78000, volume: 1 } as PlaceOrderInput;
  await expect(orderEntry.submit(input)).rejects.toMatchObject({ code: 'order-rejected' });
  await expect(actions.cancelOrder({} as never)).rejects.toMatchObject({ code: 'order-rejected' });
  actions.cancelAllOrders();
  (actions as unknown as { somethingNew: () => void }).somethingNew();
  actions.refreshOrders();
  expect([sent, looked, refused].map(({ mock }) => mock.calls.length)).toEqual([0, 1, 4]);
});
