// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { CtpFeedback, FeedbackNotification } from '@/bridge';
import { TarvikToaster } from '@/components/toast/TarvikToaster';
import { toast } from '@/components/toast/toast';
import { DEFAULT_TRADING_STATE, type TradingState } from '@/ctp-trading/state/trading-state';
import { useAskedStopChange } from '../../../shared/trading/feedback/asked-stop-change';
import { CtpFeedbackHost } from './CtpFeedbackHost';

vi.mock('../../../shared/trading/provider/hooks', () => ({
  useCtpTradingState: (selector: (state: TradingState) => unknown) => selector(DEFAULT_TRADING_STATE),
}));

let report: (feedback: CtpFeedback) => void;
const tell = (fields: Partial<FeedbackNotification>) => {
  act(() => report({ type: 'notification', title: '', description: '', tone: 'success', ...fields }));
  act(() => vi.advanceTimersByTime(100));
};
const notices = () =>
  [...document.querySelectorAll('[data-sonner-toast]')].map(({ textContent }) => textContent);

beforeEach(() => {
  vi.useFakeTimers();
  const onCtpFeedback = (listener: typeof report) => {
    report = listener;
  };
  vi.stubGlobal('electronAPI', { onCtpFeedback });
  render(
    <>
      <TarvikToaster />
      <CtpFeedbackHost soundEnabled={{ current: false }} />
    </>,
  );
});
afterEach(() => {
  act(() => void toast.dismiss());
  cleanup();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

it('leaves a warning standing whose stop the user has only begun to change', () => {
  const changesStop = { conditionalId: 'a', offset: 'CLOSEYESTERDAY' } as const;
  const action = { label: '改为平昨', commands: [], changesStop };
  tell({ id: 'a', title: '条件单可平不足', tone: 'error', stays: 'until-closed', action });
  fireEvent.click(screen.getByText('改为平昨'));
  act(() => vi.advanceTimersByTime(1000));
  expect(useAskedStopChange.getState().asked).toBe(changesStop);
  expect(notices()).toEqual(['条件单可平不足改为平昨']);
  tell({ id: 'a', title: '条件单可平手数已足', corrects: true });
  expect(notices()).toEqual(['条件单可平手数已足']);
});

it('tells of good news in one notice, but for what takes the place of a warning', () => {
  tell({ title: '委托已成交', description: '1', news: ['rb2610 买 1手'] });
  tell({ title: '撤单成功', description: '2', news: ['rb2610 买 2手'], id: 'cancel' });
  tell({ title: '撤单成功', description: '3', news: ['rb2610 买 3手'] });
  expect(notices()).toEqual(['撤单成功2', '撤单成功 rb2610 买 3手委托已成交 rb2610 买 1手']);
});
