/*
 * Shows all products as rows over a logarithmic axis of days left, with a smooth colour surface,
 * and lets the user pick a month by mouse or keyboard. Points are turned into rows, a day range
 * and a colour cap, which feed the surface, the overlay and the hit test alike. A transparent
 * slider on top takes the input; hovering is kept here, while a choice goes to the parent through
 * onSelect and returns as selected. The surface is drawn outside React by an object that effects
 * create, update and dispose of.
 */
import { type KeyboardEvent, type MouseEvent, useEffect, useMemo, useRef, useState } from 'react';
import { useElementSize } from '@/components/use-element-size';
import type { TimeValueMetric } from '@/http/time-value/time-value-api';
import type { TimeValuePoint } from '@/http/time-value/time-value-contract';
import { pointIn } from '@/ui/page-scale';
import { Switch } from '@/ui/Switch';
import { useThemeName } from '@/ui/theme-name';
import { EXCHANGES, formatMetric } from '../model/texts';
import { FieldOverlay } from './FieldOverlay';
import { FIELD_LEFT, FIELD_RIGHT, rowHeightOf } from './field-layout';
import { capOf, dayRange, dayTicks, fieldRows, logX, nearestPoint } from './field-model';
import { FieldSurface } from './field-surface';

interface Props {
  points: readonly TimeValuePoint[];
  metric: TimeValueMetric;
  /**
   * The series of the chosen month, not the point itself, so it still fits after the points are
   * reloaded.
   */
  selected: string | undefined;
  onSelect: (point: TimeValuePoint) => void;
}

const SWATCH =
  'linear-gradient(to right, var(--muted), var(--zent-open-interest), var(--zent-yellow-amber), var(--zent-red))';

/** Products by their months' days left. The colours between the months are smooth; what is picked is always a month. */
export function LiquidField({ points, metric, selected, onSelect }: Props) {
  const [element, size] = useElementSize<HTMLDivElement>();
  // 900 serves until the element has been measured.
  const width = size?.width ?? 900;
  const canvas = useRef<HTMLDivElement>(null);
  const surface = useRef<FieldSurface>(null);
  const theme = useThemeName();
  // Holds a series for the same reason as selected does: after a refresh it finds the new point,
  // or none if the month is gone.
  const [hovered, setHovered] = useState<string>();
  const [showPoints, setShowPoints] = useState(false);

  // These three are memoized because the drawing effect depends on their identity; otherwise every
  // move of the mouse would redraw the surface.
  const rows = useMemo(() => fieldRows(points), [points]);
  const range = useMemo(() => dayRange(points), [points]);
  const cap = useMemo(() => capOf(points, metric), [points, metric]);
  const rowHeight = rowHeightOf(rows.length);
  // At least one row high even without points, so the field does not collapse.
  const height = Math.max(1, rows.length) * rowHeight;
  // Never below 1, since pick divides by it.
  const plotWidth = Math.max(1, width - FIELD_LEFT - FIELD_RIGHT);

  // Must stay ahead of the drawing effect: effects run in the order they are written, so the
  // surface exists by the time show is first called. The cleanup disposes of the very object made
  // here, whatever the ref holds by then.
  useEffect(() => {
    const made = new FieldSurface(canvas.current!);
    surface.current = made;
    return () => made.dispose();
  }, []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another theme has other colours.
  useEffect(
    () => surface.current?.show({ rows, range, cap, rowHeight }),
    [rows, range, cap, rowHeight, theme],
  );

  // A hovered month wins over the selected one. If neither is among the points, there is no focus,
  // and the status line and crosshair disappear.
  const focus =
    points.find(({ series }) => series === hovered) ?? points.find(({ series }) => series === selected);
  const focusText = focus && formatMetric(metric, focus.value);

  // The slider covers just the plot, so x over plotWidth is already the share that nearestPoint
  // expects. Rows are clamped: with 3 rows of 20, y = 65 gives 3 and is taken back to 2. With no
  // rows the index is -1, and the result is undefined.
  const pick = (event: MouseEvent<HTMLElement>) => {
    const { x, y } = pointIn(event.currentTarget, event);
    const row = rows[Math.min(rows.length - 1, Math.max(0, Math.floor(y / rowHeight)))];
    return row && nearestPoint(row, x / plotWidth, range);
  };
  // The hover has to go first, or the month under a resting mouse would keep the focus and hide
  // the one just chosen by key.
  const choose = (point: TimeValuePoint | undefined) => {
    setHovered(undefined);
    if (point) onSelect(point);
  };
  const moveByKey = (event: KeyboardEvent) => {
    // Without a focused row the keys start from the first one. As focus prefers the hovered month,
    // they set out from there when the mouse is over the field.
    const at = Math.max(
      0,
      rows.findIndex(({ symbol }) => symbol === focus?.symbol),
    );
    const [up, down, left] = ['ArrowUp', 'ArrowDown', 'ArrowLeft'].map((key) => event.key === key);
    // Other keys, Tab among them, keep their normal effect. The arrows lose theirs, as they would
    // scroll the field.
    if (!up && !down && !left && event.key !== 'ArrowRight') return;
    event.preventDefault();
    if (up || down) {
      const row = rows[Math.min(rows.length - 1, Math.max(0, at + (up ? -1 : 1)))];
      // Up and down keep to the same place on the day axis and take the month nearest to it in the
      // next row. Unknown days count as 0, and at the top or bottom the row stays the same.
      choose(row && nearestPoint(row, logX(focus?.x ?? 0, range), range));
      return;
    }
    // Months without known days cannot be shown on the axis, so left and right skip them.
    const months = rows[at]?.points.filter(({ x }) => x !== null) ?? [];
    const month = months.findIndex(({ series }) => series === focus?.series);
    // Stops at both ends: from index 2 of 3 months, right gives min(2, 3) = 2. A focus that is not
    // among them leads to the first month, and an empty row gives undefined, which choose does not
    // pass on.
    choose(months[month < 0 ? 0 : Math.min(months.length - 1, Math.max(0, month + (left ? -1 : 1)))]);
  };

  // The slider comes last inside the plot so that it lies above surface and overlay and gets all
  // pointer events. Hovering answers to a mouse alone; touch and pen pick by click. The day header
  // is sticky within the scrolling box, and its first label is not centred on its tick, unlike the
  // others, so it begins at the left edge of the plot.
  return (
    <section aria-label="全品种期限热场" className="rounded-md border bg-card">
      <header className="flex items-center gap-3 px-3 py-2">
        <h2 className="font-medium">品种 × 剩余期限</h2>
        {/* biome-ignore lint/a11y/noLabelWithoutControl: the switch is inside. */}
        <label
          className="ml-auto flex items-center gap-1.5 text-muted-foreground"
          title="每个点对应一个真实到期系列，平滑色面不生成新数据"
        >
          <Switch checked={showPoints} onCheckedChange={setShowPoints} />
          显示合约月份点
        </label>
      </header>
      <div className="max-h-[calc(var(--window-height,100vh)*0.6)] overflow-y-auto">
        <div ref={element} className="relative min-w-80">
          <div className="sticky top-0 z-10 h-[35px] border-b bg-card text-[11px] text-muted-foreground">
            <span className="absolute top-2.5 left-3">品种 / 天</span>
            {dayTicks(range, plotWidth).map(({ day, x }) => (
              <span
                key={day}
                className={day === range.minDays ? 'absolute top-2.5' : 'absolute top-2.5 -translate-x-1/2'}
                style={{ left: FIELD_LEFT + x }}
              >
                {day}
              </span>
            ))}
          </div>
          <div className="relative" style={{ height }}>
            {/* On whole pixels of the screen it may reach beyond its place, which must not bring scroll bars. */}
            <div className="absolute inset-0 overflow-hidden">
              <div ref={canvas} className="absolute inset-0" />
            </div>
            <FieldOverlay
              rows={rows}
              rowHeight={rowHeight}
              range={range}
              width={width}
              showPoints={showPoints}
              focus={focus}
            />
            <div
              role="slider"
              tabIndex={0}
              aria-label={`期限热场。${focus ? `${focus.name} ${focus.series}，${focusText}。` : ''}方向键选择月份。`}
              aria-valuenow={focus?.x ?? 0}
              aria-valuetext={focus && `${focus.name} ${focus.series}，${focusText}`}
              className="absolute inset-y-0 cursor-crosshair focus-visible:outline-1 focus-visible:outline-ring"
              style={{ left: FIELD_LEFT, width: plotWidth }}
              onPointerMove={(event) => event.pointerType === 'mouse' && setHovered(pick(event)?.series)}
              onPointerLeave={() => setHovered(undefined)}
              onClick={(event) => choose(pick(event))}
              onKeyDown={moveByKey}
            />
          </div>
        </div>
      </div>
      {focus && (
        <p role="status" className="flex flex-wrap items-center gap-x-3 border-t px-3 py-1.5">
          <span>
            {focus.name} · <b>{focus.series}</b>
          </span>
          <span className="text-muted-foreground">{EXCHANGES[focus.exchange]}</span>
          <span className="text-muted-foreground">
            {focus.x === null ? '期限未知' : `报价时剩余 ${focus.x.toFixed(1)} 天`}
          </span>
          <b className="ml-auto tabular-nums">{focusText}</b>
        </p>
      )}
      <footer className="flex flex-wrap items-center gap-x-2 border-t px-3 py-1.5 text-[11px] text-muted-foreground">
        剩余自然日 · 对数坐标 · 报价时点
        <span className="ml-auto">≤0</span>
        <span aria-hidden="true" className="h-2 w-24 rounded-sm" style={{ background: SWATCH }} />
        <span>{formatMetric(metric, cap)}+</span>
        <span>× 无数据</span>
      </footer>
    </section>
  );
}
