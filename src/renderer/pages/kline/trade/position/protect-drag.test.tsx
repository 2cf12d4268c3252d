// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { useRef } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { allowCaptures, MOUSE, mouseAt, STILL_CHART } from '../testing/still-chart';
import { useProtectDrag } from './use-protect-drag';

const onProtect = vi.fn(() => true);

function StopLoss({ netPosition }: { netPosition: number }) {
  const surface = useRef<HTMLDivElement>(null);
  const position = { netPosition, price: 3500 };
  const { press } = useProtectDrag({
    chart: STILL_CHART,
    surface,
    priceStep: 1,
    position,
    onProtect,
    isTicketOpen: false,
  });
  return (
    <div ref={surface}>
      <button type="button" onPointerDown={(event) => press(event, 'stop-loss')} />
    </div>
  );
}

beforeEach(allowCaptures);
afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
  onProtect.mockClear();
});

it.each<[string, number, number, unknown[]]>([
  ['where it is dropped', 3480, 2, [['stop-loss', 3480]]],
  ['a step below the price at least', 3520, 2, [['stop-loss', 3499]]],
  ['not at all when the position has turned meanwhile', 3480, -2, []],
])('stops a loss %s', (_name, price, netPosition, asked) => {
  const { rerender } = render(<StopLoss netPosition={1} />);
  fireEvent.pointerDown(screen.getByRole('button'), mouseAt(3500));
  fireEvent.pointerMove(document, mouseAt(price));
  rerender(<StopLoss netPosition={netPosition} />);
  fireEvent.pointerUp(document, MOUSE);
  expect(onProtect.mock.calls).toEqual(asked);
});
