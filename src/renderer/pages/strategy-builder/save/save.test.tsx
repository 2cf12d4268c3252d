// @vitest-environment happy-dom
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { ApiError } from '@/http/client/api-error';
import { tradeApi } from '@/http/trades/trade-api';
import type { SaveTradeSpec } from '@/strategy-core/records/order-items';
import { RouterProvider } from '../../../ground/navigation/navigation';
import { useAuthStore } from '../../../ground/session/auth-store';
import SaveTradeButton from './SaveTradeButton';
import type { SaveBehavior } from './save-behavior';
import { classifySaveThrow } from './save-submission';

const leg = {
  revision: 0,
  enabled: true,
  basis: 12.5,
  quantity: -2,
  multiplier: 10,
  instr: 'M:202609:C:3300',
};
/**
 * One leg of 12.5 × 2 lots × 10, hence the 250 that the first test looks for.
 */
const SPEC: SaveTradeSpec = {
  strategy: { symbol: 'M2609', isCashSecured: false, items: [{ ...leg, symbol: 'M:260907:C:3300' }] },
  expiration: '2099-09-07',
  definitionId: 2,
};
const TRADE = { ...SPEC, code: 'x1', name: '卖出看涨', created: '2026-03-18 10:35:00' };

const push = vi.fn();
/**
 * Replaces the request for the whole module; the reset before each test also drops answers queued
 * by the one before.
 */
const save = vi.spyOn(tradeApi, 'save');
beforeEach(() => {
  save.mockReset().mockResolvedValue(TRADE);
  // The auth store outlives a test, and one of them signs in user 8, so user 7 is put back each
  // time.
  act(() => useAuthStore.getState().setUser({ id: 7 }));
});
afterEach(cleanup);

/**
 * Renders the button with a fresh query client and opens the form. Push also stands in for replace
 * and back.
 */
function open(saveBehavior?: SaveBehavior) {
  render(
    <RouterProvider
      navigation={{ push, replace: push, back: push }}
      pathname=""
      searchParams={new URLSearchParams()}
    >
      <QueryClientProvider client={new QueryClient()}>
        <SaveTradeButton
          getSaveTradeSpec={() => SPEC}
          getStrategyName={() => '卖出看涨'}
          saveBehavior={saveBehavior}
        />
      </QueryClientProvider>
    </RouterProvider>,
  );
  fireEvent.click(screen.getByRole('button', { name: '保存交易' }));
}
const type = (label: string, text: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value: text } });
/**
 * Fires the event on the form itself, which gets past a disabled button and so puts the model's
 * own guards to the test. The async act lets settled promises reach the screen.
 */
const submit = () => act(async () => fireEvent.submit(document.querySelector('form')!));
const isFormOpen = () => document.querySelector('form') !== null;

it('saves once what the form shows, and leads on from it', async () => {
  open();
  expect(screen.getByText('250￥')).toBeTruthy();
  type('开仓价格', '13');
  type('数量', '-3');
  // Replaced by the promise's resolve function below, so the save stays under way until the test
  // answers it.
  let answer = (_: typeof TRADE) => {};
  save.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  await submit();
  // The first save has no answer yet, so this one must be turned away.
  await submit();
  expect(save).toHaveBeenCalledOnce();
  // SPEC holds 12.5 and -2; the values here show that the typed drafts were merged into what is
  // sent.
  expect(save.mock.calls[0]?.[0]).toMatchObject({
    name: '卖出看涨',
    userId: 7,
    isPublic: false,
    strategy: { items: [{ basis: 13, quantity: -3 }] },
  });
  await act(async () => answer(TRADE));
  expect(isFormOpen()).toBe(false);
  expect(screen.getByText('保存成功')).toBeTruthy();
  fireEvent.click(screen.getByRole('button', { name: '查看保存交易' }));
  expect(push).toHaveBeenCalledWith('/strategy/builder/x1');
});

it.each([
  ['交易名称 *', ' ', '请填写交易名称'],
  ['开仓价格', '0', '存在无效的开仓价格，请确保所有价格都为正数'],
  ['数量', '0', '数量须为非零安全整数；已保留输入，未自动截断手数。'],
])('refuses %s "%s"', async (label, text, problem) => {
  open();
  type(label, text);
  // The problem appears on typing, before anything is submitted.
  expect(screen.getByText(problem)).toBeTruthy();
  await submit();
  expect(save).not.toHaveBeenCalled();
});

const REFUSED = new ApiError('名称已存在', { code: 40001 });
/**
 * A timeout leaves open whether the trade was saved, unlike the refusal above.
 */
const TIMED_OUT = new ApiError('请求超时', { cause: new Error() });

it('keeps the form after a refusal, and closes it when nobody can tell what was saved', async () => {
  open();
  // The first submit gets the refusal, the second the timeout.
  save.mockRejectedValueOnce(REFUSED).mockRejectedValueOnce(TIMED_OUT);
  await submit();
  // The empty object matches any element; getByText itself throws when the text is missing.
  expect([isFormOpen(), screen.getByText('名称已存在')]).toMatchObject([true, {}]);
  await submit();
  expect(isFormOpen()).toBe(false);
  expect(screen.getByText(/系统不会自动重发/)).toBeTruthy();
});

it('sends nothing once another user has signed in', async () => {
  const onSaveSettled = vi.fn();
  // The user changes between the two owner checks: the first passes, the second stops the save.
  open({ onBeforeSave: () => act(() => useAuthStore.getState().setUser({ id: 8 })), onSaveSettled });
  await submit();
  expect(save).not.toHaveBeenCalled();
  // The receipt isn't reported to the new user, and the change of owner has closed the form.
  expect([onSaveSettled.mock.calls, isFormOpen()]).toEqual([[], false]);
});

it.each([
  [REFUSED, 'failed', '名称已存在'],
  [new ApiError('无权限', { status: 403 }), 'failed', '无权限'],
  [
    new ApiError('服务繁忙', { status: 502 }),
    'unknown',
    '服务繁忙。请先核对已保存组合；结果未确认前请勿重复提交。',
  ],
  [TIMED_OUT, 'unknown', '保存请求未确认结果，请先核对已保存组合；系统不会自动重发。'],
  ['?', 'unknown', '保存请求未确认结果，请先核对已保存组合；系统不会自动重发。'],
])('reads %s as %s', (error, status, text) => {
  // The last row throws a plain string, which has no message of its own and gets the general text.
  expect(classifySaveThrow(error)).toEqual({ status, error: text });
});
