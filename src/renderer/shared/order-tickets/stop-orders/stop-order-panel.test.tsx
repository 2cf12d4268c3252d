// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import type { TradingStatePatch } from '@/ctp-trading/state/trading-state';
import { sampleInstrument } from '@/ctp-trading/testing/sample-records';
import { CtpTradingContext } from '../../trading/provider/trading-context';
import { createTradingCore } from '../../trading/provider/trading-core';
import { StopOrderPanel } from './StopOrderPanel';
import type { StopOrderRequest } from './stop-order-request';

vi.mock('@/analytics/client-logger', () => ({ createLogger: () => ({ info() {}, warn() {}, error() {} }) }));
vi.mock('../sending/order-notice', () => ({ showOrderNotice: () => {} }));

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

function StopOrderWindow() {
  const [isOpen, setOpen] = useState(true);
  return isOpen && <StopOrderPanel request={REQUEST} onClose={() => setOpen(false)} />;
}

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
    report({ instruments: [sampleInstrument()], isLoggedIn: true, wsStatus: 'connected' });
    return render(
      <CtpTradingContext value={core}>
        <StopOrderWindow />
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
