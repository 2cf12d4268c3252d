// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { ConditionalOrder } from '@/ctp-trading/records/conditional-order';
import type { TradingStatePatch } from '@/ctp-trading/state/trading-state';
import { sampleInstrument, samplePosition } from '@/ctp-trading/testing/sample-records';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import type { WorkspaceTab } from '../../../ground/desk/tabs/workspace-tab';
import { openStopOrder } from '../../../shared/order-tickets/stop-orders/open-stop-orders';
import { changeOf, type StopOrderForm } from '../../../shared/order-tickets/stop-orders/stop-order-form';
import type { StopOrderRequest } from '../../../shared/order-tickets/stop-orders/stop-order-request';
import { useAskedStopChange } from '../../../shared/trading/feedback/asked-stop-change';
import { CtpTradingContext } from '../../../shared/trading/provider/trading-context';
import { createTradingCore } from '../../../shared/trading/provider/trading-core';
import { ConditionalOrderDialog } from './ConditionalOrderDialog';
import { WorkspaceStopOrder } from './WorkspaceStopOrder';

vi.mock('@/analytics/client-logger', () => ({ createLogger: () => ({ info() {}, warn() {}, error() {} }) }));
vi.mock('../../../shared/order-tickets/sending/order-notice', () => ({ showOrderNotice: () => {} }));

const REQUEST: StopOrderRequest = {
  id: '1',
  instrumentId: 'rb2610',
  exchangeId: 'SHFE',
  productClass: '1',
  tick: 1,
  side: 'SELL_STP',
  triggerPrice: 3400,
  volume: 5,
  offset: 'OPEN',
  hedgeFlag: 'SPECULATION',
  timeInForce: 'GFD',
};

afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
});

beforeEach(() => {
  useWorkspaceStore.getState().setTabs([{ id: 'tab', widgets: [] } as unknown as WorkspaceTab]);
});

it('waits for an interrupted session, sends once, and ends with the session', () => {
  const sent: string[] = [];
  const invokeCtp = ({ type }: { type: string }) => {
    if (type.includes('conditional')) sent.push(type);
    return new Promise(() => {});
  };
  vi.stubGlobal('electronAPI', { invokeCtp, sendCtp: () => {} });
  const core = createTradingCore();
  const report = (patch: TradingStatePatch) =>
    act(() => {
      core.store.applyStatePatch(patch);
      core.sessionRuntime.sync(core.store.getState());
    });
  const open = () => {
    openStopOrder(REQUEST);
    report({ instruments: [sampleInstrument()], isLoggedIn: true, wsStatus: 'connected' });
    return render(
      <CtpTradingContext value={core}>
        <WorkspaceStopOrder />
      </CtpTradingContext>,
    );
  };
  const send = () => fireEvent.keyDown(screen.getByRole('dialog'), { key: 'Enter', shiftKey: true });
  const isOpen = () => screen.queryByRole('dialog') !== null;

  const { unmount } = open();
  report({ connectionOverlay: 'ctp' });
  send();
  expect([isOpen(), sent]).toEqual([true, []]);
  report({ connectionOverlay: null });
  const panel = screen.getByRole('dialog');
  act(() => {
    for (const _press of [1, 2]) fireEvent.keyDown(panel, { key: 'Enter', shiftKey: true });
  });
  expect([isOpen(), sent]).toEqual([false, ['create-conditional-order']]);

  unmount();
  open();
  report({ isLoggedIn: false, wsStatus: 'disconnected' });
  expect(isOpen()).toBe(false);
});

it('keeps what was typed while another tab is looked at, and lets the rest follow the stop order', () => {
  const stop = {
    conditionalId: 'c',
    ...{ instrumentId: 'rb2610', exchangeId: 'SHFE', side: 'SELL_STP', status: 'WAITING', enabled: true },
    ...{ triggerPrice: 3400, limitPrice: 0, priceMode: 'opponent', volume: 5, offset: 'CLOSETODAY' },
    ...{ hedgeFlag: 'SPECULATION', timeInForce: 'GFD', recoveryRecheck: false },
  } as unknown as ConditionalOrder;
  const core = createTradingCore();
  core.store.applyStatePatch({ instruments: [sampleInstrument()], conditionalOrders: [stop] });
  openStopOrder(changeOf(stop, core.store.getState()));
  const show = () => {
    cleanup();
    render(
      <CtpTradingContext value={core}>
        <WorkspaceStopOrder />
      </CtpTradingContext>,
    );
    return ['触发价 ≤', '委托手数'].map((name) => screen.getByLabelText<HTMLInputElement>(name).value);
  };
  show();
  fireEvent.change(screen.getByLabelText('委托手数'), { target: { value: '3' } });
  act(() => core.store.applyStatePatch({ conditionalOrders: [{ ...stop, triggerPrice: 3420 }] }));
  expect(show()).toEqual(['3420', '3']);
  expect(screen.getByRole('dialog').textContent).toContain('届时需改为平昨');
  act(() => useAskedStopChange.setState({ asked: { conditionalId: 'c', offset: 'CLOSEYESTERDAY' } }));
  expect(screen.getByRole('combobox', { name: '开平' }).textContent).toBe('平昨');
});

it.each<[string, Partial<StopOrderRequest>, Partial<StopOrderForm>, string, string]>([
  ['the lots that another stop leaves', {}, {}, '平昨 250手', '保护 250 手持仓'],
  ['what the user has chosen', {}, { offset: 'CLOSETODAY' }, '平今 500手', '整笔委托会被拒绝，持仓不受保护'],
  ['the lots of another flag', {}, { hedgeFlag: 'HEDGE' }, '平今 300手', '其余 200 手不受保护，需另设条件单'],
  [
    'as many as asked for, where it may open',
    { closeOnlyOffsets: false },
    {},
    '平今 500手',
    '整笔委托会被拒绝，持仓不受保护',
  ],
])('closes %s, also of a position that is too large for one order', (_case, terms, edits, order, text) => {
  const stop = { ...REQUEST, conditionalId: 'c', status: 'WAITING', enabled: true, volume: 300 };
  const held = { position: 550, todayPosition: 300, ydPosition: 250 };
  const core = createTradingCore();
  core.store.applyStatePatch({
    instruments: [sampleInstrument({ maxLimitOrderVolume: 500 })],
    positions: { a: samplePosition(held), b: samplePosition({ ...held, hedgeFlag: 'HEDGE' }) },
    conditionalOrders: [{ ...stop, offset: 'CLOSETODAY' } as unknown as ConditionalOrder],
  });
  const request = { ...REQUEST, volume: 550, offset: 'AUTO_TODAY_FIRST', closeOnlyOffsets: true } as const;
  render(
    <CtpTradingContext value={core}>
      <ConditionalOrderDialog
        request={{ ...request, ...terms }}
        edits={edits}
        onEdit={() => {}}
        onClose={() => {}}
      />
    </CtpTradingContext>,
  );
  expect(screen.getByRole('button', { name: /^跌破条件卖出/ }).textContent).toContain(order);
  screen.getByText(new RegExp(`${text}$`));
});
