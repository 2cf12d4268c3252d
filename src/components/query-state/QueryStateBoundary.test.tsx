// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { type QueryState, QueryStateBoundary } from './QueryStateBoundary';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const refetch = vi.fn();
const idle: QueryState<string[]> = {
  data: undefined,
  isPending: false,
  isError: false,
  error: null,
  isSuccess: false,
  isFetching: false,
  fetchStatus: 'idle',
  refetch,
};
const draw = (query: Partial<QueryState<string[]>>) => (
  <QueryStateBoundary query={{ ...idle, ...query }}>{(data) => data.join()}</QueryStateBoundary>
);
const failure = { isError: true, isPending: false };

it.each<[string, Partial<QueryState<string[]>>, string]>([
  ['loading', { isPending: true, fetchStatus: 'fetching' }, '加载中...加载中...'],
  ['switched off', { isPending: true }, ''],
  ['empty', { data: [], isSuccess: true }, '暂无数据'],
  ['data', { data: ['m2605'], isSuccess: true }, 'm2605'],
  [
    'data although the refresh failed',
    { data: ['m2605'], ...failure, error: new Error('x'), dataUpdatedAt: Date.parse('2026-03-18T02:35:00Z') },
    '刷新失败，下面的数字截至 03-18 10:35:00重试m2605',
  ],
  ['failed', { ...failure, error: new Error('服务不可用') }, '加载失败服务不可用重试'],
  ['offline', { ...failure, error: new TypeError('Failed to fetch') }, '加载失败网络请求失败重试'],
  ['unreadable', { ...failure, error: new TypeError('x') }, '加载失败返回的数据无法读取，请稍后重试重试'],
  ['failed without a word', { ...failure, error: new Error(' ') }, '加载失败，请稍后重试重试'],
])('%s', (_name, query, text) => {
  expect(render(draw(query)).container.textContent).toBe(text);
});

it('counts down after too many requests, anew for each failure, then lets the user retry', () => {
  const limited = (retryAfter: number) => draw({ ...failure, error: { status: 429, retryAfter } });
  const text = () => document.body.textContent;
  const pass = (milliseconds: number) => act(() => vi.advanceTimersByTime(milliseconds));

  const { rerender } = render(limited(2.2));
  expect(text()).toBe('操作过于频繁，请3秒后刷新重试');
  pass(1000);
  expect(text()).toBe('操作过于频繁，请2秒后刷新重试');
  pass(2000);
  fireEvent.click(screen.getByRole('button', { name: '刷新重试' }));
  expect(refetch).toHaveBeenCalledOnce();
  rerender(limited(5));
  expect(text()).toBe('操作过于频繁，请5秒后刷新重试');
});

it('leaves a failure to the page where that has a look of its own', () => {
  const errorFallback = (error: unknown, retry: () => unknown) => (
    <button type="button" onClick={retry}>{`行情 ${(error as Error).message}`}</button>
  );
  const query = { ...idle, ...failure, error: new Error('已断开'), refetch: vi.fn() };
  render(
    <QueryStateBoundary query={query} errorFallback={errorFallback}>
      {() => null}
    </QueryStateBoundary>,
  );
  fireEvent.click(screen.getByRole('button', { name: '行情 已断开' }));
  expect(query.refetch).toHaveBeenCalledOnce();
});
