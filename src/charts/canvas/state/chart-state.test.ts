import { expect, test, vi } from 'vitest';
import { type CanvasChartState, normalizeCanvasChartState } from './chart-state';
import { StateExtensions } from './state-extensions';
import { type ReferenceSource, validateCanvasStateReferences } from './state-references';

const TIME = Date.UTC(2026, 7, 3);
const state = (changes: Partial<Record<keyof CanvasChartState, unknown>> = {}) => ({
  version: 3,
  panes: [{ id: 'low', heightWeight: 2 }],
  priceScales: [{ id: 'iv', paneId: 'main', mode: 'linear', position: 'left' }],
  priceRanges: [{ id: 'low-right', autoScale: true, range: { min: 0, max: 1 } }],
  series: [{ type: 'line', options: { id: 'vol', scale: 'iv', lineDash: [4, 4] } }],
  studies: [
    { options: { id: 's', definitionId: 'sma', definitionVersion: 1, parameters: {}, pane: 'overlay' } },
  ],
  drawings: [
    {
      id: 'd',
      type: 'text',
      text: 'x',
      paneId: 'main',
      priceScaleId: 'iv',
      zOrder: 0,
      points: [{ time: TIME, price: 1 }],
    },
  ],
  timeScale: { barSpacing: 7, atRealtime: true },
  extensions: [{ namespace: 'notes', version: 1, data: null }],
  ...changes,
});
const normalize = (value: unknown) => normalizeCanvasChartState(value, () => {});

test('a state survives being written and read; what is unknown in it is left out', () => {
  const given = { ...state({ timeScale: { barSpacing: 7, atRealtime: true, mood: 'bright' } }), note: 1 };
  expect(normalize(JSON.parse(JSON.stringify(given)))).toEqual(state());
});

const circle: Record<string, unknown> = {};
circle.circle = circle;

test.each<[Partial<Record<keyof CanvasChartState, unknown>>, string]>([
  [{ version: 2 }, 'Unsupported Canvas state version: 2'],
  [{ panes: {} }, 'Canvas state panes must be a list'],
  [{ panes: [{ id: 'a', heightWeight: 0 }] }, 'panes[0].heightWeight must be a positive finite number'],
  [
    { series: [{ type: 'line', options: { id: 'a', color: () => 'red' } }] },
    'root.series[0].options.color must be JSON',
  ],
  [{ series: [{ type: 'histogram', options: { id: 'a' } }] }, 'histogram requires valueSource'],
  [{ extensions: [{ namespace: 'n', version: 1, data: circle }] }, 'must not contain cycles'],
  [{ timeScale: { barSpacing: 7, atRealtime: false, anchorTime: TIME } }, 'must appear together'],
  [
    {
      priceScales: [
        {
          id: 'a',
          paneId: 'main',
          mode: 'linear',
          position: 'left',
          scaleMargins: { top: 0.5, bottom: 0.5 },
        },
      ],
    },
    'priceScales[0].scaleMargins top and bottom must be non-negative with sum < 1',
  ],
])('%o is refused', (changes, message) => {
  expect(() => normalize(state(changes))).toThrow(message);
});

const chart: ReferenceSource = {
  basePaneIds: ['main'],
  baseScales: new Map([['main-right', { paneId: 'main', mode: 'logarithmic' }]]),
  studyHost: {
    definition: (id) =>
      id === 'sma'
        ? ({ id, plots: [{ id: 'value', kind: 'line', columns: ['value'] }] } as never)
        : undefined,
  },
  studyColors: () => ({ palette: ['red'], trend: { up: 'a', down: 'b', oscillator: 'c', signal: 'd' } }),
};

test.each<[Partial<Record<keyof CanvasChartState, unknown>>, string | undefined]>([
  [{}, undefined],
  [{ panes: [{ id: 'main', heightWeight: 1 }] }, 'Duplicate or reserved Canvas state pane: main'],
  [{ priceScales: [], series: [] }, 'Unknown Canvas state drawing price scale: iv'],
  [{ drawings: [], priceScales: [] }, 'Unknown Canvas state series price scale: iv'],
  [
    { series: [{ type: 'line', options: { id: 'a', paneId: 'low', scale: 'iv' } }] },
    'does not belong to pane: a',
  ],
  [
    { priceRanges: [{ id: 'main-right', autoScale: false, range: { min: -1, max: 1 } }] },
    'requires a positive visible range',
  ],
  [
    {
      studies: [
        { options: { id: 's', definitionId: 'ema', definitionVersion: 1, parameters: {}, pane: 'overlay' } },
      ],
    },
    'Unknown Canvas state study definition: ema@1',
  ],
])('on a chart with one pane %o: %s', (changes, message) => {
  const check = () => validateCanvasStateReferences(chart, normalize(state(changes)));
  if (message) expect(check).toThrow(message);
  else check();
});

test('extensions are asked before anything is restored', () => {
  const extensions = new StateExtensions();
  const restoreState = vi.fn();
  const notes = { namespace: 'notes', version: 1, exportState: () => ['a'], restoreState };
  const end = extensions.register(notes);
  expect(extensions.export()).toEqual([{ namespace: 'notes', version: 1, data: ['a'] }]);
  const entry = (namespace: string, version = 1) => ({ namespace, version, data: ['b'] });
  expect(() => extensions.prepare([entry('notes'), entry('other')])).toThrow(
    'Missing Canvas state extension: other',
  );
  expect(() => extensions.prepare([entry('notes', 2)])).toThrow('version mismatch: notes@2');
  expect(restoreState).not.toHaveBeenCalled();
  extensions.prepare([entry('notes')])();
  expect(restoreState).toHaveBeenCalledExactlyOnceWith(['b']);
  expect(() => extensions.register(notes)).toThrow('Duplicate Canvas state extension: notes');
  end();
  extensions.register({ ...notes });
  end();
  expect(extensions.export()).toHaveLength(1);
});
