// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it } from 'vitest';
import { OverflowTooltip } from './OverflowTooltip';

afterEach(cleanup);

const sized = (element: Element, scrollWidth: number) =>
  Object.defineProperties(element, {
    clientWidth: { value: 100, configurable: true },
    scrollWidth: { value: scrollWidth, configurable: true },
  });
const shown = () => screen.queryByRole('tooltip')?.textContent ?? null;

it('shows a text whole only while it is cut off', () => {
  render(
    <OverflowTooltip content="m2605-C-3950">
      <b data-overflow-target>m2605…</b>
    </OverflowTooltip>,
  );
  const text = screen.getByText('m2605…');
  const look = () => {
    fireEvent.pointerLeave(text.parentElement!);
    fireEvent.pointerEnter(text.parentElement!);
  };
  sized(text, 101);
  look();
  expect(shown()).toBeNull();
  sized(text, 102);
  look();
  expect(shown()).toBe('m2605-C-3950');
  fireEvent.pointerLeave(text.parentElement!);
  expect(shown()).toBeNull();
});

it('measures what it is told to, the box itself for an empty selector', () => {
  const { container, rerender } = render(<OverflowTooltip>上海期货交易所</OverflowTooltip>);
  sized(container.firstElementChild!, 200);
  fireEvent.pointerEnter(container.firstElementChild!);
  expect(shown()).toBeNull();
  rerender(<OverflowTooltip overflowSelector="">上海期货交易所</OverflowTooltip>);
  fireEvent.pointerLeave(container.firstElementChild!);
  fireEvent.pointerEnter(container.firstElementChild!);
  expect(shown()).toBe('上海期货交易所');
});
