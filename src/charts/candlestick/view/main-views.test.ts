/*
 * Checks what the views of a pane paint and how they answer the pointer. Each test builds a pane
 * from bars, indicators and a crosshair, lets a view draw, and compares the recorded shapes by
 * place, colour or text. The expected places rest on a pane 400 wide and 200 high, with bars 10
 * apart from x 5 on and, for indicators, y at 200 less twice the value. Pointer tests also read
 * the actions the pane has noted.
 */
import { expect, test, vi } from 'vitest';
import type { Bar, Crosshair } from '../bar';
import type { IndicatorFigure, IndicatorRow, IndicatorTemplate } from '../contract';
import { IndicatorImp } from '../indicators/indicator';
import type { FeatureStyle } from '../styles/style-types';
import { CrosshairFeatureView } from './crosshair-feature-view';
import { CrosshairLineView } from './crosshair-line-view';
import { IndicatorView } from './indicator-view';
import { type Drawn, drawnPane } from './testing/drawn-pane';
import { CandleTooltipView } from './tooltip/candle-tooltip-view';
import { IndicatorTooltipView } from './tooltip/indicator-tooltip-view';

vi.mock('@/charts/surface/text-width', () => ({ textWidth: (text: string) => text.length * 6 }));

const BELOW = 'indicator_pane_1';

/**
 * Only the close differs, which decides between up and down against the open of 50.
 */
const bar = (close: number): Bar => ({ timestamp: 0, open: 50, high: 60, low: 40, close, volume: 1_234_567 });
const bars = [bar(50), bar(55), bar(44), bar(50)];

/**
 * The rows are set as the result directly, so a test states exactly what is drawn.
 */
function indicator(result: IndicatorRow[], template: Partial<IndicatorTemplate> = {}) {
  const made = new IndicatorImp({ name: 'BOLL', precision: 2, ...template });
  made.override({ id: 'one' });
  made.result = result;
  return made;
}
const line = (title?: string) => ({ key: 'v', type: 'line' as const, title });
/**
 * Shapes without text drop out, while the order of drawing is kept.
 */
const texts = (drawn: Drawn[]) => drawn.flatMap(({ text }) => text ?? []);

test('a missing value breaks a line, another colour begins a new one from the same point', () => {
  // The third row has no value, so the line must end at the second and start again at the fourth.
  const rows = [{ v: 10 }, { v: 20 }, {}, { v: 30 }, { v: 40 }, { v: 50 }];
  const six = [...bars, bar(50), bar(50)];
  const plain = drawnPane({ bars: six, indicators: [indicator(rows, { figures: [line()] })] });
  // Each entry lists x and y in turn: value 10 at the first bar is 5, 180.
  expect(plain.draw(new IndicatorView(plain.widget)).map(({ at }) => at)).toEqual([
    [5, 180, 15, 160],
    [35, 140, 45, 120, 55, 100],
  ]);
  const colored = {
    ...line(),
    // The style is asked for at the start of a segment, so the value 40 colours the stretch from
    // 40 to 50.
    styles: ({ data }: { data: { current?: IndicatorRow } }) => ({
      color: data.current?.v === 40 ? 'red' : 'blue',
    }),
  };
  const two = drawnPane({ bars: six, indicators: [indicator(rows, { figures: [colored] })] });
  // The red line starts at 45, 120, where the blue one ends, so no gap shows at the change.
  expect(two.draw(new IndicatorView(two.widget)).map(({ at, color }) => [color, ...at])).toEqual([
    ['blue', 5, 180, 15, 160],
    ['blue', 35, 140, 45, 120],
    ['red', 45, 120, 55, 100],
  ]);
});

test('bars grow from their base both ways, however little; one on the base is not drawn', () => {
  const figures = [{ key: 'v', type: 'bar' as const, baseValue: 50 }];
  const rows = [{ v: 60 }, { v: 45 }, { v: 50 }, { v: 50.1 }];
  const pane = drawnPane({ paneId: BELOW, bars, indicators: [indicator(rows, { figures })] });
  // Entries are left, top, width and height. The base of 50 lies at y 100: 60 rises 20 to 80, 45
  // hangs 10 below, and 50.1 would be 0.2 high but gets 1.
  expect(pane.draw(new IndicatorView(pane.widget)).map(({ at }) => at)).toEqual([
    [1, 80, 8, 20],
    [11, 100, 8, 10],
    [31, 100, 8, 1],
  ]);
});

test('a figure may choose its own width, and shapes of other kinds', () => {
  const outline = { style: 'stroke', borderColor: 'red' };
  const shape = { coordinates: [5, 15].map((x) => ({ x, y: 7 })) };
  // The second polygon has no attributes and must leave no trace.
  const figures: IndicatorFigure[] = [
    { key: 'v', type: 'bar', baseValue: 50, attrs: () => ({ width: 2 }), styles: () => ({ color: 'blue' }) },
    { key: 'v', type: 'polygon', attrs: () => shape, styles: () => outline },
    { key: 'v', type: 'polygon' },
  ];
  const pane = drawnPane({ bars, indicators: [indicator([{ v: 60 }], { figures })] });
  // A width of 2 is centred on the bar at 5, so the box begins at 4.
  expect(pane.draw(new IndicatorView(pane.widget)).map(({ at }) => at)).toEqual([
    [4, 80, 2, 20],
    [5, 7, 15, 7],
  ]);
});

test('an indicator that is read against prices brings their bars into a pane of its own', () => {
  // Only the rising colour is given; the falling one has to come from the common style.
  const styles = { ohlc: { upColor: 'red' } };
  const boll = indicator([], { shouldOhlc: true, styles });
  // The same indicator twice shows that only one of them brings the bars.
  const below = drawnPane({ paneId: BELOW, bars: [bar(55), bar(44)], indicators: [boll, boll] });
  const colors = below.draw(new IndicatorView(below.widget)).map(({ color }) => color);
  // Stem, open and close of each bar, once.
  expect(colors).toEqual([...Array(3).fill('red'), ...Array(3).fill('rgba(249, 40, 85, 0.7)')]);
  // In the candle pane the axis already carries the prices, so nothing is added.
  const above = drawnPane({ bars, indicators: [boll] });
  expect(above.draw(new IndicatorView(above.widget))).toEqual([]);
});

test('an indicator may draw itself, hidden ones draw nothing', () => {
  const figures = [line()];
  const rows = [{ v: 10 }, { v: 20 }];
  // Returning true tells the view that the usual figures are not wanted.
  const draw = vi.fn(() => true);
  const hidden = indicator(rows, { figures, visible: false });
  const pane = drawnPane({ bars, indicators: [indicator(rows, { figures, draw }), hidden] });
  expect(pane.draw(new IndicatorView(pane.widget))).toEqual([]);
  // One call, and no shapes from either: the first is done by its callback, the second is hidden.
  expect(draw).toHaveBeenCalledTimes(1);
});

test('the upright line stands in every pane, the level one under the pointer', () => {
  // The pointer's x of 17 must not show up below; the upright line goes by realX.
  const crosshair: Crosshair = { paneId: BELOW, x: 17, realX: 15, y: 80 };
  const here = drawnPane({ paneId: BELOW, bars, crosshair });
  // Half a pixel is added to both lines, 80 to 80.5 and 15 to 15.5, which keeps thin lines sharp.
  expect(here.draw(new CrosshairLineView(here.widget)).map(({ at }) => at)).toEqual([
    [0, 80.5, 400, 80.5],
    [15.5, 0, 15.5, 200],
  ]);
  // The crosshair belongs to the other pane, so only the upright line is left.
  const elsewhere = drawnPane({ bars, crosshair });
  expect(elsewhere.draw(new CrosshairLineView(elsewhere.widget))).toHaveLength(1);
  const outside = drawnPane({ bars });
  expect(outside.draw(new CrosshairLineView(outside.widget))).toEqual([]);
});

// Covers parameters after the name, grouping and shortening of large numbers, a hidden indicator
// that keeps its name but loses its values, a figure without title, and a legend the indicator
// supplies itself.
test.each([
  [{ calcParams: [20, 2] }, ['BOLL(20,2)', 'UP: ', '1,234.50']],
  [{}, ['BOLL', 'UP: ', '1,234.50']],
  [{ shouldFormatBigNumber: true }, ['BOLL', 'UP: ', '1.234K']],
  [{ visible: false }, ['BOLL']],
  [{ figures: [line()] }, ['BOLL']],
  [
    { createTooltipDataSource: () => ({ name: 'Own', legends: [{ title: 'x', value: '1234' }] }) },
    ['Own', 'x', '1,234'],
  ],
  [{ createTooltipDataSource: () => ({ name: '', calcParamsText: '', legends: [], features: [] }) }, []],
])('the legend of an indicator with %j', (template, expected) => {
  // The template is spread last, so a case can replace the figures. The crosshair on row 1 picks
  // 1234.5.
  const one = indicator([{ v: 1 }, { v: 1234.5 }], { figures: [line('UP: ')], ...template });
  const pane = drawnPane({
    paneId: BELOW,
    bars,
    indicators: [one],
    crosshair: { dataIndex: 1, kLineData: bars[1] },
  });
  expect(texts(pane.draw(new IndicatorTooltipView(pane.widget)))).toEqual(expected);
});

test('legends that do not fit go on in the next row, and each indicator begins its own', () => {
  // Forty letters are 240 pixels wide, so two such legends cannot share a row of 400.
  const one = indicator([{ v: 1 }], { figures: [line('A'.repeat(40)), line('B'.repeat(40))] });
  const pane = drawnPane({ paneId: BELOW, bars: bars.slice(0, 1), indicators: [one, one] });
  // Values are filtered out; what remains are the names and titles, whose rows are to be compared.
  const places = pane
    .draw(new IndicatorTooltipView(pane.widget))
    .filter(({ text }) => /^(BOLL|AA|BB)/.test(text ?? ''));
  const [top, ...rows] = places.map(({ at }) => at[1]!);
  // Rows are 20 high. The first title shares the row of the name, the second wraps to row 1, and
  // the next indicator starts on row 2 and wraps to 3.
  expect(rows.map((y) => (y - top!) / 20)).toEqual([0, 1, 2, 2, 3]);
});

const button = {
  id: 'bell',
  type: 'icon_font',
  position: 'right',
  size: 10,
  color: 'grey',
  activeColor: 'gold',
  content: { code: 'b', family: 'icons' },
} as FeatureStyle;

test('a button in a legend lights up under the pointer and tells of one press', () => {
  const one = indicator([{ v: 1 }], { figures: [line('UP: ')] });
  const pane = drawnPane({
    paneId: BELOW,
    bars,
    indicators: [one],
    styles: { indicator: { tooltip: { features: [button, { ...button, position: 'nowhere' as 'left' }] } } },
  });
  const view = new IndicatorTooltipView(pane.widget);
  const [place] = pane.draw(view).filter(({ text }) => text === 'b');
  // A point a little right of and above the text's own place must count as on the button.
  const at = { x: place!.at[0]! + 2, y: place!.at[1]! - 4, fromPageLeft: 0, fromPageTop: 0 };
  expect(view.dispatchEvent('mouseMoveEvent', at)).toBe(true);
  expect(pane.draw(view).find(({ text }) => text === 'b')?.color).toBe('gold');
  expect(view.dispatchEvent('mouseDownEvent', at)).toBe(true);
  // Leaving the button is reported as not handled, which frees the move for others.
  expect(view.dispatchEvent('mouseMoveEvent', { ...at, x: 390 })).toBe(false);
  expect(pane.draw(view).find(({ text }) => text === 'b')?.color).toBe('grey');
  // The whole list is compared: entering and leaving each redraw once, and the press tells once
  // without a redraw.
  expect(pane.actions).toEqual([
    ['redraw', BELOW],
    ['onIndicatorTooltipFeatureClick', { paneId: BELOW, feature: button, indicator: one }],
    ['redraw', BELOW],
  ]);
});

test("the crosshair's buttons stand left of the axis and keep the pointer's cursor", () => {
  const crosshair: Crosshair = { paneId: 'candle_pane', realX: 15, y: 80 };
  const pane = drawnPane({
    bars,
    crosshair,
    styles: { crosshair: { horizontal: { features: [button, button] } } },
  });
  const view = new CrosshairFeatureView(pane.widget);
  // Buttons are 6 wide and set from the right edge inwards: 400 - 6 is 394, and 6 less is 388.
  expect(pane.draw(view).map(({ at }) => at[0])).toEqual([394, 388]);
  // The point at 396 falls within the button that begins at 394.
  const at = { x: 396, y: 80, fromPageLeft: 0, fromPageTop: 0 };
  view.dispatchEvent('mouseMoveEvent', at);
  expect(pane.getForcedCursor()).toBe('pointer');
  view.dispatchEvent('mouseDownEvent', at);
  expect(pane.actions).toEqual([['onCrosshairFeatureClick', { crosshair, feature: button }]]);
  view.dispatchEvent('mouseMoveEvent', { ...at, x: 10 });
  // The forced cursor has to be given back on leaving, or it would stay over the rest of the pane.
  expect(pane.getForcedCursor()).toBeNull();
});

test('the candle under the pointer, in rows or in a box', () => {
  // One title is known to the locale and one is not; the unknown placeholder has to stay as
  // written.
  const template = [
    { title: 'change', value: '{change}' },
    { title: 'own', value: '{volume} {close} {unknown}' },
  ];
  const legend = { template: () => template };
  const standard = drawnPane({ bars, styles: { candle: { tooltip: { legend } } } });
  const drawn = standard.draw(new CandleTooltipView(standard.widget));
  // Without a crosshair the last bar is shown: from 44 to 50 is 6 / 44, or 13.64%.
  expect(texts(drawn)).toEqual(['rb2501 · 1H', 'Change: ', '13.64%', 'own', '1.235M 50.0 {unknown}']);
  // The third text is the change, coloured as a rise.
  expect(drawn[2]?.color).toBe('#2DC08E');

  // Close to the bottom of the pane, at 195 of 200, so that the box has to move up.
  const crosshair = (realX: number): Crosshair => ({
    paneId: 'candle_pane',
    realX,
    y: 195,
    dataIndex: 0,
    kLineData: bars[0],
  });
  const boxed = (realX: number) => {
    const pane = drawnPane({
      bars,
      crosshair: crosshair(realX),
      locale: 'zh-CN',
      styles: { candle: { tooltip: { showType: 'rect', rect: { position: 'pointer' }, legend } } },
    });
    return pane.draw(new CandleTooltipView(pane.widget)).filter(({ shape }) => shape === 'text');
  };
  // The first bar has none before it, and its change reads 0.00%.
  expect(texts(boxed(15)).slice(0, 2)).toEqual(['涨幅：', '0.00%']);
  // The box stands right of a pointer at the left edge and turns to the left side near the right
  // one.
  expect(boxed(15)[0]!.at[0]).toBeGreaterThan(15);
  expect(boxed(385)[0]!.at[0]).toBeLessThan(300);
  expect(Math.max(...boxed(15).map(({ at }) => at[1]!))).toBeLessThan(190);
});
