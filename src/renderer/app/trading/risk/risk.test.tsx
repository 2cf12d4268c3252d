// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { RiskRequest } from '@/bridge';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { sampleInstrument, sampleOrder } from '@/ctp-trading/testing/sample-records';
import { refuseStrayInput } from '../../../ground/window/stray-input';
import { CtpTradingContext } from '../../../shared/trading/provider/trading-context';
import { createTradingCore, type TradingCore } from '../../../shared/trading/provider/trading-core';
import { RiskDialog } from './RiskDialog';
import { RiskQueue } from './risk-queue';
import { riskDetailLines } from './risk-texts';

const request = (direction: string): RiskRequest => ({
  reason: 'threshold_triggered',
  message: '下单将触发委托次数阈值告警',
  orderPayload: { instrument_id: 'rb2610', direction, volume: 1, price: 3500 },
});

vi.useFakeTimers({ toFake: ['performance'] });
refuseStrayInput();
const read = () => vi.advanceTimersByTime(400);
const reply = vi.fn();
let queue: RiskQueue;
let core: TradingCore;
beforeEach(() => {
  core = createTradingCore();
  reply.mockClear();
  queue = new RiskQueue(reply);
  vi.stubGlobal('electronAPI', { sendCtp: () => {} });
  render(
    <CtpTradingContext value={core}>
      <RiskDialog queue={queue} />
    </CtpTradingContext>,
  );
  act(() => {
    for (const [requestId, direction] of [
      ['1', 'BUY'],
      ['2', '撤单'],
      ['3', '1'],
    ] as const) {
      queue.add({ requestId, request: request(direction) });
    }
  });
  read();
});
afterEach(cleanup);

const press = (key: string, more: KeyboardEventInit = {}) =>
  fireEvent.keyDown(document.activeElement ?? document.body, { key, ...more });

it('answers one question for one key press, however long it is held', () => {
  screen.getByText('买入');
  press('Enter', { repeat: true });
  expect(reply).not.toHaveBeenCalled();
  press('Enter');
  for (let count = 0; count < 20; count += 1) press('Enter', { repeat: true });
  expect(reply.mock.calls).toEqual([['1', true]]);

  screen.getByText('是否仍然继续撤单？');
  press('Escape');
  press('Escape', { repeat: true });
  expect(reply.mock.calls.slice(1)).toEqual([['2', false]]);
  screen.getByText('卖出');
});

it('takes no answer before a question could be read, nor from the key that sends tickets', () => {
  press('Enter', { shiftKey: true });
  expect(reply).not.toHaveBeenCalled();
  press('Enter');
  press('Enter');
  expect(reply.mock.calls).toEqual([['1', true]]);
  read();
  press('Enter');
  expect(reply).toHaveBeenCalledTimes(2);
});

it('leaves the keys to a question that has come up on top', () => {
  render(
    <div role="alertdialog">
      <button type="button">退出</button>
    </div>,
  );
  fireEvent.keyDown(screen.getByText('退出'), { key: 'Enter' });
  expect(reply).not.toHaveBeenCalled();
  fireEvent.keyDown(document.body, { key: 'Enter' });
  expect(reply.mock.calls).toEqual([['1', true]]);
});

it('takes the questions away with the session that they are about', () => {
  act(() => queue.declineAll());
  expect(reply.mock.calls).toEqual([
    ['1', false],
    ['2', false],
    ['3', false],
  ]);
  expect(screen.queryByRole('alertdialog')).toBeNull();
});

it('answers one question for a double click, and no when 取消 has the focus', () => {
  const proceed = screen.getByRole('button', { name: '继续下单' });
  expect(document.activeElement).toBe(proceed);
  fireEvent.click(proceed, { detail: 1 });
  fireEvent.click(screen.getByRole('button', { name: '继续撤单' }), { detail: 2 });
  expect(reply.mock.calls).toEqual([['1', true]]);
  read();
  screen.getByRole('button', { name: '取消' }).focus();
  press('Enter');
  expect(reply.mock.calls.slice(1)).toEqual([['2', false]]);
});

it('names the order that would be cancelled', () => {
  act(() => {
    queue.declineAll();
    queue.add({
      requestId: '4',
      request: { ...request('撤单'), cancelled: sampleOrder({ volumeTraded: 1 }) },
    });
  });
  screen.getByText(/^买入开仓 4手 @ 3500.*，编号 101$/);
  expect(screen.queryByText('数量')).toBeNull();
});

it('shows where a spread stands, at 0 and below, too, and no side that nobody offers', () => {
  const instrumentId = 'SP m2609&m2701';
  const tick = { instrumentId, bidPrice1: -20, bidVolume1: 3, askPrice1: 0, askVolume1: 0 };
  act(() => {
    queue.declineAll();
    core.store.updateInstruments([sampleInstrument({ instrumentId, productClass: '3' })]);
    core.marketDataBus.publishBatch([tick as MarketTick]);
    queue.add({ requestId: '4', request: { ...request('BUY'), orderPayload: { instrumentId } } });
  });
  const prices = ['买一', '卖一'].map((label) => screen.getByText(label).nextElementSibling?.textContent);
  expect(prices).toEqual(['-20.00', '--']);
});

it('names the counts that go over', () => {
  const item = {
    op: '>=',
    threshold: 500,
    current_value: 499,
    predicted_value: 500,
    triggered: true,
  } as const;
  expect(
    riskDetailLines({
      failures: [{ indicator: 'otr', message: '超时' }],
      items: [
        { ...item, indicator: 'order_count' },
        { ...item, indicator: 'otr', triggered: false },
      ],
    }),
  ).toEqual(['otr: 超时', '委托笔数：当前 499.00，预计 500.00，阈值 >= 500.00']);
});
