// @vitest-environment happy-dom
import { act, cleanup, render } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { toast } from '@/components/toast/toast';
import { DEFAULT_TRADING_STATE, type TradingState } from '@/ctp-trading/state/trading-state';
import { useAuthStore } from '../ground/session/auth-store';
import { appendRuntimeLog, readRuntimeLogs } from '../shared/trading/state/runtime-log';
import { TradingSessionOwner } from './TradingSessionOwner';
import { noteShownNotice } from './trading/feedback/shown-notices';

const logout = vi.fn(async () => {});
let trading: Partial<TradingState> = {};

vi.mock('../shared/trading/provider/hooks', () => ({
  useCtpTradingActions: () => ({ logout }),
  useCtpTradingState: (selector: (state: TradingState) => unknown) =>
    selector({ ...DEFAULT_TRADING_STATE, ...trading }),
}));
afterEach(() => {
  cleanup();
  sessionStorage.clear();
  logout.mockClear();
});

const PHASES = { 'logs in': { statusCode: 'logging-in' }, trades: { isLoggedIn: true }, stops: {} } as const;

type Step = number | 'out' | 'reload' | keyof typeof PHASES;

it.each<[string, Step[], number]>([
  ['the same user comes back', [1, 'trades', 'out', 1], 0],
  ['another one comes in his place', [1, 'trades', 'out', 2], 1],
  ['another one comes before the broker has let him in', [1, 'logs in', 'out', 2, 'trades'], 1],
  ['another one comes after the trading has ended', [1, 'trades', 'stops', 'out', 2, 'trades'], 0],
  ['he comes back to a page that was loaded anew', [1, 'trades', 'out', 'reload', 1], 0],
  ['another one comes to such a page', [1, 'trades', 'out', 'reload', 2], 1],
  ['nobody was signed in when the window was opened', ['out', 'trades', 1], 1],
])('when %s', (_what, steps, logouts) => {
  trading = {};
  let { rerender, unmount } = render(<TradingSessionOwner />);
  for (const step of steps) {
    if (step === 'reload') {
      unmount();
      ({ rerender, unmount } = render(<TradingSessionOwner />));
    } else if (typeof step === 'number' || step === 'out')
      act(() => useAuthStore.getState().setUser(step === 'out' ? null : { id: step }));
    else trading = PHASES[step];
    rerender(<TradingSessionOwner />);
  }
  expect(logout).toHaveBeenCalledTimes(logouts);
});

it('keeps the log and the notices of a session for its user, and from the next one', () => {
  const dismiss = vi.spyOn(toast, 'dismiss');
  const { unmount } = render(<TradingSessionOwner />);
  const signIn = (id: number | null) =>
    act(() => useAuthStore.getState().setUser(id === null ? null : { id }));
  signIn(1);
  appendRuntimeLog('成交', 'rb2610 买 1手');
  noteShownNotice('ctp:rb2610');
  signIn(null);
  signIn(1);
  expect(readRuntimeLogs()).toHaveLength(1);
  signIn(null);
  // What happens on a login page that was loaded anew is his, too.
  unmount();
  render(<TradingSessionOwner />);
  signIn(1);
  expect(readRuntimeLogs()).toHaveLength(1);
  expect(dismiss).not.toHaveBeenCalled();
  signIn(null);
  signIn(2);
  expect(readRuntimeLogs()).toEqual([]);
  expect(dismiss.mock.calls).toEqual([['ctp:rb2610']]);
});
