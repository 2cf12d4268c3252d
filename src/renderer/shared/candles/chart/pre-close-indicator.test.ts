// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { openChart } from '@/charts/candlestick/testing/open-chart';
import { syncPreClose } from './pre-close-indicator';
import { registerExtensions } from './register-extensions';

it('keeps no line at a previous close that is no longer wanted, or not known of the next contract', () => {
  registerExtensions();
  const { chart, close } = openChart([]);
  const lines = [3500, 3510, undefined, 3520].map((price) => {
    syncPreClose(chart, price);
    return chart.getIndicators().map(({ extendData }) => extendData);
  });
  expect(lines).toEqual([[3500], [3510], [], [3520]]);
  close();
});
