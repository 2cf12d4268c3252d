// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { CtpFeedback, FeedbackNotification } from '@/bridge';
import { TarvikToaster } from '@/components/toast/TarvikToaster';
import { toast } from '@/components/toast/toast';
import { DEFAULT_TRADING_STATE, type TradingState } from '@/ctp-trading/state/trading-state';
import { useAskedStopChange } from '../../../shared/trading/feedback/asked-stop-change';
import { orderNews } from '../../../shared/trading/feedback/order-news-notice';
import { CtpFeedbackHost } from './CtpFeedbackHost';

const trading = vi.hoisted(() => ({ state: {} as TradingState }));
vi.mock('../../../shared/trading/provider/hooks', () => ({
  useCtpTradingState: (selector: (state: TradingState) => unknown) => selector(trading.state),
}));

let report: (feedback: CtpFeedback) => void;
const tell = (fields: Partial<FeedbackNotification>) => {
  act(() => report({ type: 'notification', title: '', description: '', tone: 'success', ...fields }));
  act(() => vi.advanceTimersByTime(100));
};
const notices = () =>
  [...document.querySelectorAll('[data-sonner-toast]')].map(({ textContent }) => textContent);

const Notices = () => (
  <>
    <TarvikToaster />
    <CtpFeedbackHost soundEnabled={{ current: false }} />
  </>
);
let rerender: ReturnType<typeof render>['rerender'];

beforeEach(() => {
  vi.useFakeTimers();
  trading.state = DEFAULT_TRADING_STATE;
  const onCtpFeedback = (listener: typeof report) => {
    report = listener;
  };
  vi.stubGlobal('electronAPI', { onCtpFeedback, invokeCtp: async () => ({ status: 'sent' }) });
  ({ rerender } = render(<Notices />));
});
afterEach(() => {
  act(() => {
    orderNews.end();
    toast.dismiss();
  });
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
  // That one has been closed.
  tell({ id: 'b', title: '条件单已不再等待', description: 'b', corrects: true });
  expect(notices()).toEqual(['条件单可平手数已足']);
});

it('shows the next notice when the offer of one has been taken', () => {
  const action = { label: '撤单', commands: [] };
  tell({ title: '反手任务已停止', tone: 'error', stays: 'until-closed', action });
  tell({ title: '条件单触发失败', tone: 'error', stays: 'until-closed' });
  fireEvent.click(screen.getByText('撤单'));
  for (const time of [100, 1000]) act(() => vi.advanceTimersByTime(time));
  expect(notices()).toEqual(['条件单触发失败']);
});

it('says once that stops were deleted, so that the next notice keeps its place', async () => {
  const remove = (conditionalId: string) =>
    ({ type: 'delete-conditional-order', input: { conditionalId } }) as const;
  for (const id of ['a', 'b', 'c']) {
    const action = { label: '删除条件单', commands: [remove(id)] };
    tell({ title: '条件单仍在等待', description: id, tone: 'warning', stays: 'until-closed', action });
  }
  for (const _id of ['a', 'b']) {
    fireEvent.click(screen.getByText('删除条件单'));
    for (const time of [100, 1000]) await act(() => vi.advanceTimersByTimeAsync(time));
  }
  expect(notices()).toEqual(['条件单仍在等待b删除条件单', '条件单已删除']);
});

it('puts the account before lasting notices when another one logs in, also one of that number elsewhere', () => {
  const enter = (currentSiteId: string, isLoggedIn = true) => {
    const account = { ...DEFAULT_TRADING_STATE.account, accountId: '88001688' };
    trading.state = { ...DEFAULT_TRADING_STATE, isLoggedIn, currentSiteId, account };
    rerender(<Notices />);
  };
  enter('practice');
  const lasting = { tone: 'error', stays: 'until-closed' } as const;
  tell({ ...lasting, title: '条件单触发失败', description: 'rb2610' });
  tell({ ...lasting, title: '条件单曾暂停监控', description: '88001688：电脑休眠' });
  tell({ ...lasting, title: '条件单未成交', description: 'closed', id: 'closed' });
  act(() => void toast.dismiss('ctp:closed'));
  tell({ title: '委托已成交', description: '1', news: ['rb2610 买 1手'] });
  enter('practice', false);
  enter('real');
  for (const time of [100, 1000]) act(() => vi.advanceTimersByTime(time));
  expect(notices()).toEqual(['条件单触发失败关闭后还有 1 条88001688：rb2610']);
  fireEvent.click(screen.getByRole('button', { name: '关闭通知' }));
  for (const time of [100, 1000]) act(() => vi.advanceTimersByTime(time));
  expect(notices()).toEqual(['条件单曾暂停监控88001688：电脑休眠']);
});

it('tells of orders in one notice that are refused together', () => {
  for (const order of ['rb2610 卖 18手', 'cu2610 卖 1手']) {
    tell({ title: '下单失败', tone: 'error', description: order, refusal: { order, reason: '休市' } });
  }
  expect(notices()).toEqual(['下单失败休市\nrb2610 卖 18手\ncu2610 卖 1手']);
});

it('tells of good news in one notice, but for what takes the place of a warning', () => {
  tell({ title: '委托已成交', description: '1', news: ['rb2610 买 1手'] });
  tell({ title: '撤单成功', description: '2', news: ['rb2610 买 2手'], id: 'cancel' });
  tell({ title: '撤单成功', description: '3', news: ['rb2610 买 3手'] });
  expect(notices()).toEqual(['撤单成功2', '撤单成功 rb2610 买 3手委托已成交 rb2610 买 1手']);
});

it('tells of a fill at once, and of the latest alone while a warning stands that would lie over the buttons', () => {
  tell({ title: '条件单可平不足', tone: 'error', stays: 'until-closed' });
  for (const title of ['a', 'b', 'c']) tell({ title, tone: 'warning' });
  for (const order of ['rb2610 买 1手', 'rb2610 买 2手'])
    tell({ title: '委托已成交', description: order, news: [order] });
  expect(notices()[0]).toBe('委托已成交 rb2610 买 2手 等2项');
});

it('tells of the latest fill alone also when the warning comes after it', () => {
  for (const order of ['rb2610 卖 1手', 'rb2610 卖 2手'])
    tell({ title: '委托已成交', description: order, news: [order] });
  tell({ title: '条件单可平不足', tone: 'error', stays: 'until-closed' });
  expect(notices()[1]).toBe('委托已成交 rb2610 卖 2手 等2项');
});
