// @vitest-environment happy-dom
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { init } from '@/charts/candlestick/init';
import { DRAWING_TOOLS } from '../../../shared/candles/toolbar/drawing-tools';
import { DrawingToolbar } from './DrawingToolbar';

const open = () => fireEvent.keyDown(screen.getByRole('button', { name: '画线工具' }), { key: 'Enter' });
const item = (name: string | RegExp) => screen.getByRole('menuitem', { name });
const clear = () => item('清除全部绘图');

test('every tool is known to the chart; what was drawn can be cleared', () => {
  const chart = init(document.createElement('div'))!;
  for (const name of Object.keys(DRAWING_TOOLS)) {
    expect(chart.createOverlay(name)).not.toBeNull();
    chart.removeOverlay();
  }

  render(<DrawingToolbar chart={chart} />);
  open();
  expect(clear().getAttribute('aria-disabled')).toBe('true');
  fireEvent.keyDown(item('线条'), { key: 'ArrowRight' });
  fireEvent.click(item('趋势线'));
  expect(chart.getOverlays().map(({ name }) => name)).toEqual(['trendLine']);

  chart.getOverlays()[0]!.nextStep();
  const pressEscape = () => fireEvent.keyDown(document.body, { key: 'Escape' });
  pressEscape();
  expect(chart.getOverlays().map((overlay) => overlay.isStart())).toEqual([true]);
  pressEscape();
  expect(chart.getOverlays()).toEqual([]);

  open();
  expect(item(/线条/).textContent).toBe('线条');
  fireEvent.keyDown(item('线条'), { key: 'ArrowRight' });
  fireEvent.click(item('趋势线'));
  open();
  expect(item(/线条/).textContent).toBe('线条趋势线');
  fireEvent.click(clear());
  expect(chart.getOverlays()).toEqual([]);
});
