// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import type { Settlement } from '@/ctp-trading/records/session';
import { CtpTradingContext } from '../../../shared/trading/provider/trading-context';
import { createTradingCore } from '../../../shared/trading/provider/trading-core';
import { SettlementPrompt } from './SettlementPrompt';

afterEach(cleanup);

it('is answered by its buttons alone, and once until an answer has come', () => {
  const sendCtp = vi.fn();
  vi.stubGlobal('electronAPI', { sendCtp });
  const { store, ...core } = createTradingCore();
  const show = (settlement: Partial<Settlement>) =>
    act(() =>
      store.applyStatePatch({
        wsStatus: 'connected',
        settlement: { content: '客户号', confirmed: false, loading: false, visible: true, ...settlement },
      }),
    );
  render(
    <CtpTradingContext value={{ store, ...core }}>
      <SettlementPrompt />
    </CtpTradingContext>,
  );
  show({});
  fireEvent.keyDown(screen.getByText('客户号'), { key: 'Escape' });
  const confirm = screen.getByRole('button', { name: '确认' });
  fireEvent.click(confirm);
  fireEvent.click(confirm);
  expect(sendCtp.mock.calls).toEqual([[{ type: 'confirm-settlement' }]]);
  // Refused.
  show({});
  fireEvent.click(confirm);
  expect(sendCtp).toHaveBeenCalledTimes(2);
  show({});
  const cancel = screen.getByRole('button', { name: '取消' });
  fireEvent.click(cancel);
  fireEvent.click(cancel);
  expect(sendCtp.mock.calls.slice(2)).toEqual([[{ type: 'cancel-settlement' }]]);
});
