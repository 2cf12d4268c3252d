// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createChartDesk } from '../testing/open-chart';

const START = Date.UTC(2026, 2, 2, 1, 1);
const BARS = Array.from({ length: 60 }, (_, at) => ({
  time: START + at * 60_000,
  open: 100,
  high: 102 + (at % 5),
  low: 99,
  close: 101,
}));

let desk: ReturnType<typeof createChartDesk>;
beforeEach(() => {
  desk = createChartDesk();
});
afterEach(() => {
  expect(desk.errors).toEqual([]);
  desk.close();
});

/** A bit of everything that a state holds. */
function furnishedChart() {
  const chart = desk.open();
  chart.setData(BARS);
  const pane = chart.panes.add({ heightWeight: 3, priceScalePosition: 'left' });
  chart.priceScales.add({
    id: 'iv',
    paneId: 'main',
    position: 'left',
    scaleMargins: { top: 0.1, bottom: 0 },
  });
  chart.series.addLine({ id: 'vol', scale: 'iv', color: 'red', lastValue: {} });
  chart.series.addHistogram({ id: 'volume', scale: 'overlay', valueSource: 'volume' });
  chart.series.addCandlestick({ id: 'own', pane: 'new' });
  chart.series.addLine();
  chart.studies.add({ definitionId: 'macd', parameters: { fast: 5 } });
  const points = [START, START + 600_000].map((time) => ({ time, price: 100 }));
  chart.drawings.createTrendLine({ points });
  chart.drawings.createTrendLine({ points, paneId: pane, style: { lineDash: [4, 4] } });
  chart.drawings.createTrendLine({ points, paneId: 'study-1' });
  chart.setVisibleLogicalRange({ from: 10, to: 30 });
  chart.setPriceRange({ min: 90, max: 120 });
  return chart;
}

test('a chart built from a stored state has the same make-up, and stores it again alike', () => {
  const chart = furnishedChart();
  const stored = JSON.stringify(chart.exportState());
  const { drawings } = JSON.parse(stored);
  // That on the study's pane goes with the study.
  expect(drawings).toHaveLength(2);

  for (const other of [chart, desk.open()]) {
    if (other !== chart) other.setData(BARS);
    const seen = vi.fn();
    other.subscribeVisibleRangeChange(seen);
    seen.mockClear();
    other.restoreState(JSON.parse(stored));
    expect(seen.mock.calls.map(([{ reason }]) => reason)).toEqual(['restore-state']);
    const again = other.exportState();
    const { timeScale, ...makeUp } = JSON.parse(stored);
    expect(JSON.parse(JSON.stringify(again))).toEqual({ ...makeUp, timeScale: again.timeScale });
    expect(again.timeScale.barSpacing).toBeCloseTo(timeScale.barSpacing, 6);
    expect(again.timeScale.anchorTime).toBe(timeScale.anchorTime);
    desk.runFrame();
  }
});

test('a state that is refused changes nothing', () => {
  const chart = furnishedChart();
  const before = chart.exportState();
  const { studies } = before;
  const broken = { ...before, studies: [{ options: { ...studies[0]!.options, definitionId: 'gone' } }] };
  expect(() => chart.restoreState(broken)).toThrow('Unknown Canvas state study definition: gone@2');
  chart.drawings.beginTrendLine();
  expect(() => chart.restoreState(before)).toThrow('during a drawing interaction');
  expect(chart.exportState()).toEqual(before);
});

test('what holds a drawing stays', () => {
  const chart = furnishedChart();
  expect(() => chart.panes.remove('pane-1')).toThrow('Cannot remove Canvas pane with bound drawing: pane-1');
  for (const id of ['drawing-2', 'drawing-1']) chart.drawings.remove(id);
  chart.panes.remove('pane-1');
});
