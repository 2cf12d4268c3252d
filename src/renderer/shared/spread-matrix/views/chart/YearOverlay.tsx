/*
 * Draws a spread's yearly curves over one shared axis of relative days, with buttons that hide
 * years and a cursor that reads values off. The series pass through two memoized steps, ranges for
 * the axes and lines for the colours, and both feed the curves, the mark of the latest value and
 * the cursor. Hidden years and the cursor's day are the only state set here by hand. Pointer and
 * arrow keys move the same cursor, which opens a table of readings below the chart.
 */
import { type KeyboardEvent, memo, type PointerEvent, useMemo, useState } from 'react';
import { usePrefersReducedMotion } from '@/components/decorative/use-prefers-reduced-motion';
import { useElementSize } from '@/components/use-element-size';
import type { OverlaySeries } from '@/http/spreads/spreads-api';
import { cn } from '@/ui/cn';
import { pointIn } from '@/ui/page-scale';
import { spreadNumber } from '../../rules/spread-texts';
import { DetailLoading } from '../blocks';
import { PlotGrid } from './PlotGrid';
import { gridSteps, linePath, type Plot, type Range, scaleX, scaleY } from './plot';
import {
  dayAt,
  latestPoint,
  type OverlayDensity,
  overlayPlot,
  overlayRanges,
  readingAt,
  stepDay,
  yearColor,
} from './year-lines';
import './year-overlay.css';

/** Lines of their own colours are too pale for text on a light ground. */
const yearInk = (series: OverlaySeries, index: number): string =>
  series.selected
    ? 'var(--primary-ink)'
    : `color-mix(in srgb, ${yearColor(series, index)} 65%, var(--foreground))`;

/**
 * Carries the colours along with the series, because they depend on its index among all years,
 * which is lost once hidden years are filtered out.
 */
interface Line {
  series: OverlaySeries;
  color: string;
  ink: string;
}

/**
 * Whoever draws on the chart needs the same three values; with another plot or range, a mark would
 * no longer lie on its curve.
 */
interface Frame {
  plot: Plot;
  days: Range;
  values: Range;
}

/**
 * Memoized because the cursor moves far more often than the curves change. The cursor isn't among
 * the props, and the others come out of useMemo, so a pointer move leaves the paths alone.
 */
const Lines = memo(function Lines({ plot, days, values, lines }: Frame & { lines: readonly Line[] }) {
  const [x, y] = [scaleX(plot, days), scaleY(plot, values)];
  // Five marks at even quarters: days from -200 to 0 give -200, -150, -100, -50 and 0. Their
  // places come from the index and not from the scale, so they stay apart even when the range is a
  // single day, and PlotGrid can use x as a key.
  const marks = gridSteps(days).map((day, i) => ({
    x: plot.left + (i / 4) * (plot.right - plot.left),
    text: `${Math.round(day)}天`,
  }));
  // The year that is looked at lies on top.
  const drawn = [...lines].sort((a, b) => Number(a.series.selected) - Number(b.series.selected));
  return (
    <>
      <PlotGrid plot={plot} range={values} marks={marks} />
      {drawn.map(({ series: { year, selected, points }, color }) => (
        <path
          key={year}
          d={linePath(
            points,
            (point) => x(point.relative_day),
            ({ spread }) => (spread === null ? null : y(spread)),
          )}
          fill="none"
          stroke={color}
          strokeWidth={selected ? 2.7 : 1.2}
          opacity={selected ? 1 : 0.7}
          strokeLinejoin="round"
        />
      ))}
    </>
  );
});

/** Where the spread stands now. The rings are boxes of their own, so that their movement draws no line anew. */
function LatestMark({ plot, days, values, lines }: Frame & { lines: readonly Line[] }) {
  // Drops just the moving rings; the mark itself stays.
  const isStill = usePrefersReducedMotion();
  // Looks among the shown lines, so hiding the selected year takes the mark away too.
  const latest = latestPoint(lines.map(({ series }) => series));
  if (!latest) return null;
  const x = scaleX(plot, days)(latest.relative_day);
  // The mark is HTML laid over the SVG, so drawing units are turned into percentages, which hold
  // at any displayed size. In a drawing 920 wide, an x of 886 becomes about 96.3%.
  const y = scaleY(plot, values)(latest.spread);
  return (
    <span
      aria-hidden="true"
      className="year-overlay-mark"
      style={{ left: `${(100 * x) / plot.width}%`, top: `${(100 * y) / plot.height}%` }}
    >
      {!isStill && (
        <>
          <i />
          <i />
          <i />
        </>
      )}
    </span>
  );
}

/**
 * Gives each shown year a box even when it has no value near the day, so the boxes keep their
 * places while the cursor moves. Cutting five characters off the trading day turns a date such as
 * 2024-03-15 into 03-15.
 */
function Readings({ lines, day, label }: { lines: readonly Line[]; day: number; label: string }) {
  return (
    <div className="mt-2 text-2xs text-muted-foreground">
      <p>
        {label} {day} 天 · 取相邻 ±3 天内最近的实际采样
      </p>
      <div className="mt-1 grid grid-cols-3 gap-1 @2xl:grid-cols-6">
        {lines.map(({ series, ink }) => {
          // At day -30, points at -32 and -29 give the one at -29; a lone point at -34 is too far
          // off and gives none. Of two equally near, the earlier in the list wins.
          const reading = readingAt(series, day);
          return (
            <div
              key={series.year}
              className={cn('rounded-sm border px-2 py-1', series.selected && 'border-primary-ink')}
            >
              <span style={{ color: ink }}>{series.year}</span>
              <span className="block font-mono text-xs font-semibold text-foreground">
                {spreadNumber(reading?.spread)}
              </span>
              <span>{reading ? (reading.trading_day?.slice(5) ?? '—') : '无报价'}</span>
            </div>
          );
        })}
      </div>
    </div>
  );
}

interface Props {
  series: readonly OverlaySeries[];
  emptyText: string;
  ariaLabel: string;
  /** What the days are counted from. */
  cursorLabel: string;
  density?: OverlayDensity;
}

/** The same spread in all its years, day by day before its delivery. */
export function YearOverlay({ series, emptyText, ariaLabel, cursorLabel, density = 'sheet' }: Props) {
  // Holds years and not indexes, so the choice survives a change in the order of the series.
  const [muted, setMuted] = useState<readonly number[]>([]);
  // A relative day, or null for no cursor. Day 0 is valid, hence the comparisons with null.
  const [cursor, setCursor] = useState<number | null>(null);
  const [drawing, size] = useElementSize<HTMLDivElement>();
  // The text size depends on the shown width: 920 units shown in 460 pixels need texts of 22 units
  // to look like 11 pixels. Until there is a measurement the width counts as 0, and overlayPlot's
  // limits keep the size finite.
  const plot = useMemo(() => overlayPlot(density, size?.width ?? 0), [density, size?.width]);
  // Hiding a year refits the height to what is left but keeps the days, so the curves don't shift
  // sideways. With every year hidden the values of all years are used again, so hiding can't lead
  // to the empty text below.
  const ranges = useMemo(() => overlayRanges(series, (year) => muted.includes(year)), [series, muted]);
  // Colours are given before the filter. After it, the indexes would close up and the remaining
  // years would change colour.
  const lines = useMemo(
    () =>
      series
        .map((own, index) => ({ series: own, color: yearColor(own, index), ink: yearInk(own, index) }))
        .filter((line) => !muted.includes(line.series.year)),
    [series, muted],
  );
  // Has to stay below the hooks, as React needs the same hooks to run on every render.
  if (!ranges) return <DetailLoading>{emptyText}</DetailLoading>;

  const { days, values } = ranges;
  const frame = { plot, days, values };
  const [x, y] = [scaleX(plot, days), scaleY(plot, values)];
  // Turns page pixels into drawing units before asking for the day. In a box 460 wide with the
  // sheet plot, a pointer at 230 is at unit 460; with days from -200 to 0 that is day -104. Beside
  // the plot dayAt gives null, which hides the cursor.
  const point = (event: PointerEvent<HTMLElement>) => {
    const box = event.currentTarget;
    setCursor(dayAt((pointIn(box, event).x / box.clientWidth) * plot.width, plot, days));
  };
  const step = (event: KeyboardEvent) => {
    // Other keys give undefined and fall through to the Escape check; both steps are truthy, so
    // neither arrow is lost.
    const way = { ArrowLeft: -1, ArrowRight: 1 }[event.key];
    if (way) {
      event.preventDefault();
      // Without a cursor the step counts from the last day: if that is 0, the left arrow goes to
      // -1 and the right one stays at 0.
      setCursor(stepDay(cursor, way, days));
    } else if (event.key === 'Escape' && cursor !== null) {
      // The first one is for the cursor, the next for whatever holds the chart.
      event.stopPropagation();
      setCursor(null);
    }
  };
  // Builds on the latest state, so quick clicks don't overwrite one another, and returns a new
  // array, without which the memoized ranges and lines wouldn't be computed again.
  const toggle = (year: number) =>
    setMuted((last) => (last.includes(year) ? last.filter((other) => other !== year) : [...last, year]));

  return (
    <div className="@container">
      <div className="flex flex-wrap gap-x-3 gap-y-0.5 text-2xs">
        {series.map((own, index) => {
          // The buttons run over the full series and not over the lines; a hidden year would
          // otherwise lose the button that brings it back.
          const isShown = !muted.includes(own.year);
          return (
            <button
              key={own.year}
              type="button"
              aria-pressed={isShown}
              onClick={() => toggle(own.year)}
              style={{ color: yearInk(own, index) }}
              className={cn('rounded-sm py-0.5 hover:underline', !isShown && 'opacity-40')}
            >
              {own.year}
              {own.selected && ' · 所选年度'}
            </button>
          );
        })}
      </div>
      <div
        ref={drawing}
        role="img"
        aria-label={ariaLabel}
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys move the cursor
        tabIndex={0}
        className="relative"
        onPointerMove={point}
        onPointerLeave={() => setCursor(null)}
        onKeyDown={step}
      >
        <svg viewBox={`0 0 ${plot.width} ${plot.height}`} aria-hidden="true" className="block w-full">
          <Lines {...frame} lines={lines} />
          {cursor !== null && (
            <>
              <line
                x1={x(cursor)}
                x2={x(cursor)}
                y1={plot.top}
                y2={plot.bottom}
                strokeDasharray="3 4"
                className="stroke-muted-foreground"
              />
              {lines.map(({ series: own, color }) => {
                // The dot sits at the day of the reading, not at the cursor, so it stays on its
                // curve and may be up to three days beside the dashed line. A year without a
                // reading gets no dot.
                const reading = readingAt(own, cursor);
                return (
                  reading && (
                    <circle
                      key={own.year}
                      cx={x(reading.relative_day)}
                      cy={y(reading.spread)}
                      r={own.selected ? 4 : 3}
                      fill={color}
                      strokeWidth={1.5}
                      className="stroke-card"
                    />
                  )
                );
              })}
            </>
          )}
        </svg>
        <LatestMark {...frame} lines={lines} />
      </div>
      {cursor !== null && <Readings lines={lines} day={cursor} label={cursorLabel} />}
    </div>
  );
}
