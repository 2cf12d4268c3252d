// @vitest-environment happy-dom
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { init } from '@/charts/candlestick/init';
import { DrawingToolbar } from './DrawingToolbar';
import { DRAWING_TOOLS } from './drawing-tools';

const item = (name: string | RegExp) => screen.getByRole('menuitem', { name });
const clear = () => item('清除全部绘图');
/** A focus that moves elsewhere in this moment closes the menu again. */
const open = () =>
  vi.waitFor(() => {
    // Each retry presses Enter again, until `clear()` finds its entry and no longer throws.
    fireEvent.keyDown(screen.getByRole('button', { name: '画线工具' }), { key: 'Enter' });
    clear();
  });

test('every tool is known to the chart; what was drawn can be cleared', async () => {
  const chart = init(document.createElement('div'))!;
  for (const name of Object.keys(DRAWING_TOOLS)) {
    expect(chart.createOverlay(name)).not.toBeNull();
    // Without a filter this takes away every overlay, so the list that is checked further down
    // holds only what the toolbar has drawn.
    chart.removeOverlay();
  }

  render(<DrawingToolbar chart={chart} />);
  await open();
  // Nothing is drawn yet, so there is nothing to clear.
  expect(clear().getAttribute('aria-disabled')).toBe('true');
  fireEvent.keyDown(item('线条'), { key: 'ArrowRight' });
  fireEvent.click(item('趋势线'));
  expect(chart.getOverlays().map(({ name }) => name)).toEqual(['trendLine']);

  await open();
  // A pattern is needed now: the entry also shows the tool that was picked, and the exact name
  // '线条' would no longer match.
  expect(item(/线条/).textContent).toBe('线条趋势线');
  fireEvent.click(clear());
  expect(chart.getOverlays()).toEqual([]);
});
