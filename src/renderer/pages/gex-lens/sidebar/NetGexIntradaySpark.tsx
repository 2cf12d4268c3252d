/*
 * Draws the day's track as coloured runs in a stretched picture and reports which point the
 * pointer is at. It keeps no hover state: a move calls the parent, whose index comes back as a
 * prop and places the dot and the guide line. Without an index the dot sits on the last point and
 * there is no guide.
 */
import { useMemo } from 'react';
import { pointIn } from '@/ui/page-scale';
import { signColor } from '../records/gex-palette';
import type { NetGexTrackPoint } from '../structure/net-track';
import { drawSpark, SPARK, sparkIndexAt } from './spark';

interface Props {
  /** Two points at least. */
  track: readonly NetGexTrackPoint[];
  hoverIndex: number | null;
  onHoverIndexChange: (index: number | null) => void;
}

const { width, height, margin } = SPARK;
/**
 * The points (0, 5) and (10, 8) become "M0 5L10 8".
 */
const pathOf = (line: readonly { x: number; y: number }[]) =>
  `M${line.map(({ x, y }) => `${x} ${y}`).join('L')}`;

/** The day's net exposure, red above zero and green below. */
export function NetGexIntradaySpark({ track, hoverIndex, onHoverIndexChange }: Props) {
  // Depends on the track alone, so moving the pointer does not compute the shapes again.
  const { points, runs } = useMemo(() => drawSpark(track), [track]);
  const index = hoverIndex ?? track.length - 1;
  const dot = points[index];
  // The box is as high as the viewBox, so y is in pixels, while x is stretched to the width there
  // is. The dot therefore takes its y as it stands but its x as a percentage: 50 of a width of 200
  // is 25%.
  return (
    <div
      role="img"
      aria-label="净 GEX 日内路径"
      className="relative"
      style={{ height }}
      onPointerMove={(event) => {
        const { x } = pointIn(event.currentTarget, event);
        onHoverIndexChange(sparkIndexAt(x / event.currentTarget.clientWidth, track.length));
      }}
      onPointerLeave={() => onHoverIndexChange(null)}
    >
      <svg
        viewBox={`0 0 ${width} ${height}`}
        preserveAspectRatio="none"
        className="size-full overflow-visible"
        aria-hidden="true"
      >
        {runs.map(({ isDown, line, baseY }) => {
          const color = signColor(isDown ? -1 : 1);
          // The assertions rely on a run having at least one point. The first x is the key too, so
          // no two runs may start at the same place.
          const [first, last] = [line[0]!, line.at(-1)!];
          // The fill follows the line and closes along baseY. The stroke is a path of its own, so
          // that this lower edge gets no outline.
          return (
            <g key={first.x}>
              <path
                d={`${pathOf(line)}L${last.x} ${baseY}L${first.x} ${baseY}Z`}
                fill={color}
                opacity={0.16}
              />
              <path
                d={pathOf(line)}
                fill="none"
                stroke={color}
                strokeWidth={1.6}
                strokeLinejoin="round"
                strokeLinecap="round"
                vectorEffect="non-scaling-stroke"
              />
            </g>
          );
        })}
        {hoverIndex !== null && dot && (
          <path
            d={`M${dot.x} ${margin}V${height - margin}`}
            stroke="var(--muted-foreground)"
            strokeDasharray="2 2"
            vectorEffect="non-scaling-stroke"
          />
        )}
      </svg>
      {dot && (
        // Outside the picture, which would stretch it.
        <span
          className="pointer-events-none absolute size-[5px] -translate-1/2 rounded-full"
          style={{
            left: `${(dot.x / width) * 100}%`,
            top: dot.y,
            backgroundColor: signColor(track[index]?.v ?? 0),
          }}
        />
      )}
    </div>
  );
}
