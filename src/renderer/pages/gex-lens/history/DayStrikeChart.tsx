import { type PointerEvent, useMemo, useState } from 'react';
import { useClampedTipPosition } from '@/components/sheet/tip-position';
import type { GexHistorySnapshot } from '@/http/gamma/gamma-contract';
import { cn } from '@/ui/cn';
import { pointIn } from '@/ui/page-scale';
import { floatingSurface } from '@/ui/surface';
import { formatBnSignedOrDash } from '../records/gex-values';
import { buildDayStrikeModel, type DayStrikeModel, MARGINS, NET_STRIP } from './day-strike-model';
import { dateLabel, dayStatusLabel, historySnapshotNet } from './history-records';
import { useWidth } from './use-width';

const FILLS = {
  up: 'var(--zent-red)',
  down: 'var(--zent-green)',
  unknown: 'url(#gex-unknown-cell)',
} as const;

interface Place {
  day: number;
  strike: number;
  x: number;
  y: number;
}

function placeAt(
  event: PointerEvent,
  { days, strikes, columnWidth, rowHeight }: DayStrikeModel,
): Place | null {
  const { x, y } = pointIn(event.currentTarget, event);
  const day = Math.floor((x - MARGINS.left) / columnWidth);
  const strike = strikes.length - 1 - Math.floor((y - NET_STRIP - MARGINS.top) / rowHeight);
  return days[day] && x >= MARGINS.left ? { day, strike, x, y } : null;
}

function CellTip({ place, model, width }: { place: Place; model: DayStrikeModel; width: number }) {
  const height = model.height + NET_STRIP;
  const { ref, left, top } = useClampedTipPosition(place.x, place.y, width, height, { w: 180, h: 60 });
  const day = model.days[place.day]!;
  const strike = model.strikes[place.strike];
  return (
    <div
      ref={ref}
      className={cn(floatingSurface, 'pointer-events-none absolute w-max px-2 py-1.5 text-2xs tabular-nums')}
      style={{ left, top }}
    >
      <p className="font-semibold">
        {day.date} <span className="font-normal text-muted-foreground">{dayStatusLabel(day)}</span>
      </p>
      <p>全日净 GEX {formatBnSignedOrDash(historySnapshotNet(day))}</p>
      {strike !== undefined && (
        <p>
          行权价 {strike}：{formatBnSignedOrDash(model.netAt(place.day, place.strike))}
        </p>
      )}
    </div>
  );
}

interface Props {
  days: readonly GexHistorySnapshot[];
  /** The days that are compared, as places in the list. */
  a: number;
  b: number;
  onPick: (day: GexHistorySnapshot) => void;
}

/** How the exposure was spread over the strikes on each day. A press picks a day. */
export function DayStrikeChart({ days, a, b, onPick }: Props) {
  const [box, width] = useWidth();
  const [place, setPlace] = useState<Place | null>(null);
  const model = useMemo(() => buildDayStrikeModel(days, width), [days, width]);
  const { strikes, height, columnWidth, rowHeight, shades } = model;
  const xOf = (day: number) => MARGINS.left + day * columnWidth;
  const bottom = height - MARGINS.bottom;
  const picture = useMemo(
    () =>
      shades.map(({ kind, opacity, path }) => (
        <path
          key={kind + opacity}
          d={path}
          fill={FILLS[kind]}
          opacity={opacity}
          shapeRendering="crispEdges"
        />
      )),
    [shades],
  );
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the lists of days do the same for the keyboard
    // biome-ignore lint/a11y/useKeyWithClickEvents: the same
    <div
      ref={box}
      className="relative cursor-pointer"
      onPointerMove={(event) => setPlace(placeAt(event, model))}
      onPointerLeave={() => setPlace(null)}
      onClick={() => place && onPick(days[place.day]!)}
    >
      <svg
        role="img"
        aria-label="每日各行权价净GEX，红正绿负"
        width={width}
        height={height + NET_STRIP}
        className="fill-muted-foreground text-[11px] tabular-nums"
      >
        <defs>
          <pattern id="gex-unknown-cell" width="4" height="4" patternUnits="userSpaceOnUse">
            <path d="M0 4 4 0" stroke="var(--muted-foreground)" strokeWidth={0.6} />
          </pattern>
        </defs>
        <text x={MARGINS.left - 8} y={27} textAnchor="end">
          全日净
        </text>
        <text x={MARGINS.left - 8} y={41} textAnchor="end">
          GEX
        </text>
        <path d={`M${MARGINS.left} 31H${xOf(days.length)}`} stroke="var(--border)" />
        <path
          d={model.netPath}
          fill="none"
          stroke="var(--foreground)"
          strokeWidth={1.5}
          strokeLinecap="round"
        />
        <g transform={`translate(0 ${NET_STRIP})`}>
          {picture}
          {strikes.map((strike, index) =>
            index % model.strikeStep === 0 ? (
              <text
                key={strike}
                x={MARGINS.left - 8}
                y={bottom - (index + 0.5) * rowHeight}
                textAnchor="end"
                dominantBaseline="central"
              >
                {strike}
              </text>
            ) : null,
          )}
          {days.map(({ date }, index) =>
            index % model.dayStep === 0 ? (
              <text key={date} x={xOf(index + 0.5)} y={bottom + 16} textAnchor="middle">
                {dateLabel(date)}
              </text>
            ) : null,
          )}
          {[
            ...(a === b
              ? [{ name: 'A B', day: b }]
              : [
                  { name: 'A', day: a },
                  { name: 'B', day: b },
                ]),
          ].map(
            ({ name, day }) =>
              day >= 0 && (
                <g key={name}>
                  <rect
                    x={xOf(day)}
                    y={MARGINS.top}
                    width={columnWidth}
                    height={bottom - MARGINS.top}
                    fill="none"
                    stroke="var(--foreground)"
                    strokeDasharray={name === 'A' ? '3 2' : undefined}
                  />
                  <text
                    x={xOf(day + 0.5)}
                    y={MARGINS.top - 8}
                    textAnchor="middle"
                    fontWeight={600}
                    fill="var(--foreground)"
                  >
                    {name}
                  </text>
                </g>
              ),
          )}
        </g>
      </svg>
      {place && <CellTip place={place} model={model} width={width} />}
    </div>
  );
}
