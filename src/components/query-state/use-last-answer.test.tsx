// @vitest-environment happy-dom
import { renderHook } from '@testing-library/react';
import { expect, it } from 'vitest';
import { useLastAnswer } from './use-last-answer';

it('keeps the last answer while another choice is slow or has failed', () => {
  type Query = Parameters<typeof useLastAnswer<string>>[0];
  const waiting: Query = { data: undefined, dataUpdatedAt: 0, isPlaceholderData: false };
  const steps: [Query, (string | boolean | undefined)[]][] = [
    [waiting, [undefined, true]],
    [{ ...waiting, data: 'at home', dataUpdatedAt: 1 }, ['at home', false]],
    [waiting, ['at home', true]],
    [{ ...waiting, data: 'drawn meanwhile', isPlaceholderData: true }, ['at home', true]],
    [{ ...waiting, data: 'abroad, too', dataUpdatedAt: 2 }, ['abroad, too', false]],
    [waiting, ['abroad, too', true]],
  ];
  const { result, rerender } = renderHook(useLastAnswer<string>, { initialProps: waiting });
  for (const [query, shown] of steps) {
    rerender(query);
    expect([result.current.data, result.current.isFormer]).toEqual(shown);
  }
});
