// @vitest-environment happy-dom
import { renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import type { WidgetBodyProps } from '../../../ground/desk/catalogue/widget-view';
import { useChainConfig } from './use-chain-config';

const CONFIG = { expiration: '202612', sortDirection: 'odd', columnOrder: ['iv'] };

function open(enabled: boolean, activeExpiration: string) {
  const onConfigChange = vi.fn();
  const props = { config: CONFIG, onConfigChange, instrumentLink: { enabled }, widgetId: 'chain' };
  const { result } = renderHook(() => useChainConfig(props as unknown as WidgetBodyProps, activeExpiration));
  return { onConfigChange, ...result.current };
}

it('keeps its month itself only while the link does not', () => {
  const own = { ...CONFIG, expiration: '202610', sortDirection: 'asc' };
  expect(open(false, '202610').onConfigChange.mock.calls).toEqual([[own]]);
  expect(open(true, '202610').onConfigChange).not.toHaveBeenCalled();
  expect(open(false, '202612').onConfigChange).not.toHaveBeenCalled();
});

it('turns the strikes around and leaves the rest', () => {
  const { toggleSort, onConfigChange } = open(true, '202610');
  toggleSort();
  expect(onConfigChange).toHaveBeenCalledExactlyOnceWith({ ...CONFIG, sortDirection: 'desc' });
});
