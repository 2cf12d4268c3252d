// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { createPortal } from 'react-dom';
import { afterEach, expect, it, vi } from 'vitest';
import { useDoubleClickGuard } from './use-double-click-guard';

afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

function Ladder({ onOrder }: { onOrder: () => void }) {
  return (
    <div onClickCapture={useDoubleClickGuard()}>
      <button type="button" onClick={onOrder}>
        买入
      </button>
      {createPortal(<button type="button">平今</button>, document.body)}
    </div>
  );
}

it('refuses the second half of a double click that began elsewhere, and gives in to who goes on clicking', () => {
  vi.useFakeTimers({ toFake: ['performance'] });
  const onOrder = vi.fn();
  render(<Ladder onOrder={onOrder} />);
  const click = (detail: number, pauseMs: number) => {
    vi.advanceTimersByTime(pauseMs);
    fireEvent.click(screen.getByRole('button', { name: '买入' }), { detail });
    return onOrder.mock.calls.length;
  };
  expect(click(1, 0)).toBe(1);
  expect([click(2, 5000), click(3, 250), click(4, 250)]).toEqual([1, 1, 2]);
});

it.each([
  ['two clicks on the order', ['买入', '买入'], 2],
  ['a list that closes over the order', ['平今', '买入'], 0],
])('a double click on %s', (_name, buttons, orders) => {
  const onOrder = vi.fn();
  render(<Ladder onOrder={onOrder} />);
  for (const [index, name] of buttons.entries()) {
    fireEvent.click(screen.getByRole('button', { name }), { detail: index + 1 });
  }
  expect(onOrder).toHaveBeenCalledTimes(orders);
});
