// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import { expect, it } from 'vitest';
import type { OptionLeg } from '@/strategy-core/legs/leg-types';
import { OrderBuilderStoreProvider, useOrderBuilderStore, useOrderBuilderStoreApi } from './order-builder';

const leg = (id: string) => ({ id, quantity: 1 }) as OptionLeg;

it('keeps the picked legs of one page, and opens the success dialog with a saved trade', () => {
  const { result } = renderHook(
    () => ({ legs: useOrderBuilderStore(({ optionLegs }) => optionLegs), api: useOrderBuilderStoreApi() }),
    { wrapper: OrderBuilderStoreProvider },
  );
  const { getState } = result.current.api;
  act(() => getState().setOptionLegs([leg('a'), leg('b')]));
  act(() => getState().updateOptionLeg('b', { quantity: 3 }));
  act(() => getState().removeOptionLeg('a'));
  expect(result.current.legs).toEqual([{ id: 'b', quantity: 3 }]);

  const record = { code: 'x1', name: '牛市价差' } as Parameters<
    ReturnType<typeof getState>['setSavedTradeRecord']
  >[0];
  getState().setSavedTradeRecord(record);
  expect(getState().showSuccessModal).toBe(true);
  getState().setSavedTradeRecord(null);
  expect(getState().showSuccessModal).toBe(false);
  expect(() => renderHook(useOrderBuilderStoreApi)).toThrow();
});
