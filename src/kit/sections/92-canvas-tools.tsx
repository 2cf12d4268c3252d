/*
 * Lets the reader draw on a chart, undo, save and restore, and shows a plug-in on stock trading
 * hours. Drawings receives the chart through the setUp callback of Example and keeps it in a ref,
 * from which the buttons reach it through act. The saved state lives as JSON text in component
 * state, so it is lost when the component unmounts. The second chart puts stock exchange times on
 * the prices of BARS, and installLunch registers an overlay on it.
 */
import { useRef, useState } from 'react';
import type { CanvasChart } from '@/charts/canvas/canvas-chart';
import type { PricedBar } from '@/charts/canvas/contract';
import { DRAWING_TYPES, type DrawingType, drawingPointCount } from '@/charts/canvas/drawings/drawing';
import { shanghaiTime } from '@/shared-core/clock';
import { Button } from '@/ui/Button';
import { Sample } from '../Sample';
import { BARS, Example } from './91-canvas-chart';

const MINUTE = 60_000;
/**
 * An empty object for the other types, so that spreading it adds no text property.
 */
const textOf = (type: DrawingType) => (type === 'text' ? { text: '支撑位' } : {});

/** Every kind of drawing, side by side over the last bars. */
function showDrawings({ drawings }: CanvasChart, bars: readonly PricedBar[]) {
  // Lays the drawings out in a grid of six columns, each row a third of the price range high. With
  // 180 bars a column is 30 wide: the type at index 7 goes to column 1, row 1, with points at bars
  // 33, 51 and 39. The bars must not be empty, since each point reads a time from them.
  const top = Math.max(...bars.map(({ high }) => high));
  const bottom = Math.min(...bars.map(({ low }) => low));
  const height = (top - bottom) / 3;
  const width = Math.floor(bars.length / 6);
  DRAWING_TYPES.forEach((type, at) => {
    const price = top - Math.floor(at / 6) * height;
    const time = (step: number) => bars[(at % 6) * width + Math.round(step * width)]!.time;
    const points = [
      { time: time(0.1), price: price - height * 0.8 },
      { time: time(0.7), price: price - height * 0.3 },
      { time: time(0.3), price: price - height * 0.1 },
    ];
    // Three points are prepared and each type takes as many of them as it needs, from the front.
    drawings.create({ type, points: points.slice(0, drawingPointCount(type)), ...textOf(type) });
  });
  // No id is passed to create, so this relies on the ids that the drawings get by themselves.
  drawings.select('drawing-7');
}

const LAST = BARS.slice(-180);

function Drawings() {
  const chart = useRef<CanvasChart>(null);
  const [said, say] = useState('');
  const [saved, save] = useState('');
  // Runs an action on the chart and shows what it returns. An action without a result clears the
  // message, and one that throws has its error shown instead. Before the chart exists a click does
  // nothing.
  const act = (action: (present: CanvasChart) => string | undefined) => {
    if (!chart.current) return;
    try {
      say(action(chart.current) ?? '');
    } catch (error) {
      say(String(error));
    }
  };
  // Takes no care of errors itself, since act catches what parsing or restoring throws. Its button
  // stays disabled until something has been saved.
  const restore = (present: CanvasChart) => {
    present.restoreState(JSON.parse(saved));
    return `已恢复 ${present.drawings.list().length} 个图形`;
  };
  return (
    <div className="flex w-full flex-col gap-2">
      <div className="flex flex-wrap items-center gap-1">
        {DRAWING_TYPES.map((type) => (
          <Button
            key={type}
            size="sm"
            variant="outline"
            onClick={() => act(({ drawings }) => void drawings.begin(type, textOf(type)))}
          >
            {type}
          </Button>
        ))}
        <Button
          size="sm"
          onClick={() => act(({ drawings }) => (drawings.undo() ? '已撤销' : '没有可撤销的'))}
        >
          撤销
        </Button>
        <Button
          size="sm"
          onClick={() => act(({ drawings }) => (drawings.redo() ? '已重做' : '没有可重做的'))}
        >
          重做
        </Button>
        <Button
          size="sm"
          onClick={() =>
            act((present) => {
              const text = JSON.stringify(present.exportState());
              save(text);
              return `已保存 ${text.length} 个字符`;
            })
          }
        >
          保存
        </Button>
        <Button size="sm" disabled={!saved} onClick={() => act(restore)}>
          恢复
        </Button>
        <output className="text-muted-foreground text-xs">{said}</output>
      </div>
      <Example
        bars={LAST}
        height={380}
        options={{ tooltip: { visible: false } }}
        setUp={(made) => {
          // Stored first, so the buttons have the chart as soon as it is set up.
          chart.current = made;
          made.studies.add({ definitionId: 'rsi' });
          showDrawings(made, LAST);
        }}
      />
    </div>
  );
}

/** Thursday, Friday and Monday on the stock exchanges, each minute. */
const STOCK_MINUTES = [5, 6, 9].flatMap((day) =>
  [
    [9 * 60 + 30, 11 * 60 + 30],
    [13 * 60, 15 * 60],
  ].flatMap(([from = 0, to = 0]) =>
    Array.from({ length: to - from }, (_, at) => shanghaiTime(2026, 3, day, 0, from + at)),
  ),
);
/**
 * Three days of 240 minutes make 720 bars, fewer than the 1725 in BARS, so each index finds one.
 * The time comes after the spread, otherwise the old one would win.
 */
const STOCK_BARS = STOCK_MINUTES.map((time, at) => ({ ...BARS[at]!, time }));

/** A plug-in that shades the hour after noon. */
function installLunch({ plugins }: CanvasChart) {
  plugins.register({
    id: 'afternoon',
    version: '1',
    apiVersion: 1,
    setup({ registerOverlay }) {
      registerOverlay({
        id: 'shade',
        layer: 'underlay',
        draw({ context, height, theme, timeToCoordinate }) {
          context.fillStyle = theme.series.line;
          context.globalAlpha = 0.08;
          // The same days as in STOCK_MINUTES; a day changed there must be changed here too. Both
          // ends of the hour, 13:00 and 14:00, are minutes that have a bar.
          for (const day of [5, 6, 9]) {
            const from = shanghaiTime(2026, 3, day, 13);
            const [left = 0, right = 0] = [from, from + 60 * MINUTE].map(timeToCoordinate);
            context.fillRect(left, 0, right - left, height);
          }
        },
      });
      return undefined;
    },
  });
}

export const section = {
  title: 'Canvas chart: drawings, storage',
  Content: () => (
    <>
      <Sample label="全部图形；选一种后在图上画，可拖动、撤销、保存再恢复">
        <Drawings />
      </Sample>
      <Sample label="证券交易时间：休市不占位置；插件标出 13 时到 14 时">
        <Example
          bars={STOCK_BARS}
          height={220}
          options={{ timeScale: { mode: 'market' } }}
          setUp={installLunch}
        />
      </Sample>
    </>
  ),
};
