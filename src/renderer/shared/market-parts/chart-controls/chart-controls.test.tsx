// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { ChartCrosshairReadout, type CrosshairData } from './ChartCrosshairReadout';
import { OverlaySwitch } from './OverlaySwitch';

afterEach(cleanup);

const bar: CrosshairData = { time: '10:35', open: 12, high: 13, low: 11.5, close: 12.5, volatility: 18.256 };

it.each<[string, Parameters<typeof ChartCrosshairReadout>[0], string]>([
  ['nothing', { data: null }, ''],
  ['a rise', { data: { close: 12.5, priceChangePercent: 1.5 }, density: 'compact' }, '12.5+1.5%'],
  ['a fall', { data: { close: 12.5, priceChangePercent: -0.25 }, density: 'compact' }, '12.5-0.25%'],
  ['since when', { data: { priceChangePercent: 1.5, changeLabel: '较前一根' } }, '较前一根 +1.5%'],
  ['little', { data: bar, density: 'compact' }, '10:3512.5隐波 18.26'],
  ['a price on its tick', { data: { close: 108.1 }, priceDecimals: 3 }, '108.100收 108.100'],
  ['all', { data: bar, priceDecimals: 0 }, '10:3513开 12高 13低 12收 13隐波 18.26'],
])('reads out %s', (_name, props, text) => {
  expect(render(<ChartCrosshairReadout {...props} />).container.textContent).toBe(text);
});

it('turns by its label, unless it is disabled', () => {
  const onCheckedChange = vi.fn();
  const row = (disabled: boolean) => (
    <OverlaySwitch
      id="rv"
      label="实波"
      checked={false}
      disabled={disabled}
      onCheckedChange={onCheckedChange}
    />
  );
  const { rerender } = render(row(true));
  fireEvent.click(screen.getByText('实波'));
  expect(onCheckedChange).not.toHaveBeenCalled();
  rerender(row(false));
  fireEvent.click(screen.getByText('实波'));
  expect(onCheckedChange).toHaveBeenCalledExactlyOnceWith(true);
});
