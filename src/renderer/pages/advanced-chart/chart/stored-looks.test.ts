// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { lookOf, readChartMemory, readSettings } from './chart-settings';
import { storeLook } from './stored-looks';

it('keeps how each chart looks over a restart, without its indicators, until a hundred others were opened', () => {
  const settings = readSettings({ mode: 'bar', timezone: 'UTC', indicators: ['MA'], showAtmv: false });
  storeLook('desk/chart', lookOf(settings));
  expect(readChartMemory('desk/chart').settings).toEqual({ ...settings, indicators: [], showAtmv: true });
  expect(readChartMemory('desk/other').settings).toEqual(readSettings({}));

  for (let at = 0; at < 100; at++) storeLook(`desk/${at}-chart`, lookOf(settings));
  expect(readChartMemory('desk/chart').settings.mode).toBe('candlestick');
  expect(readChartMemory('desk/0-chart').settings.mode).toBe('bar');
});
