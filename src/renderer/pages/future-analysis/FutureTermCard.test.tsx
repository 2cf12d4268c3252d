// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import type { ComponentProps } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { FutureTermCard } from './FutureTermCard';

/**
 * The card reads just a few fields of the query, so a small object cast to this type will do.
 */
type Query = ComponentProps<typeof FutureTermCard>['query'];

afterEach(cleanup);

it.each([
  ['a failure', { error: new Error('服务暂时不可用') }, '服务暂时不可用重试'],
  ['no months', { data: {} }, '暂无期限结构数据'],
  ['waiting', {}, '加载中...'],
])('tells %s from the rest', (_name, state, text) => {
  const refetch = vi.fn();
  // The state comes last, so each row overrides only what sets it apart.
  const query = { data: undefined, error: null, isRefetchError: false, dataUpdatedAt: 0, refetch, ...state };
  render(<FutureTermCard query={query as unknown as Query} priceDecimals={0} />);
  expect(screen.getByRole('region', { name: '期货期限结构' }).textContent).toContain(text);
  const retry = screen.queryByRole('button', { name: '重试' });
  if (retry) fireEvent.click(retry);
  // Only the failed row has an error, and its retry button must ask again exactly once.
  expect(refetch).toHaveBeenCalledTimes('error' in state ? 1 : 0);
});
