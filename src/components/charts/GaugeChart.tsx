/**
 * Draws a score as a marker on five arcs that form a half circle, with the rounded number beneath.
 * All geometry lives in a fixed box of 130 by 80 units, which the svg scales to the size asked
 * for. The shares in `BANDS` become arc paths, while the marker is placed by an angle around the
 * same centre.
 */
const VIEW_WIDTH = 130;
const VIEW_HEIGHT = 80;
const BAND_RADIUS = 0.4077 * VIEW_WIDTH;
const BAND_WIDTH = 0.0462 * VIEW_WIDTH;
const CENTER = { x: VIEW_WIDTH / 2, y: 0.8875 * VIEW_HEIGHT };
/**
 * About 52.98 against a band radius of about 53, so the marker rides on the middle of the band.
 */
const MARKER_RADIUS = 0.815 * CENTER.x;

/** From the low end to the high one: where each band begins and ends, as shares of the drawing's size. */
const BANDS = [
  [0.0923, 0.8875, 0.1455, 0.5603],
  [0.177, 0.4833, 0.342, 0.2768],
  [0.3959, 0.247, 0.6041, 0.247],
  [0.658, 0.2768, 0.823, 0.4833],
  [0.8545, 0.5603, 0.9077, 0.8875],
] as const;

function bandPath([x1, y1, x2, y2]: (typeof BANDS)[number]): string {
  const point = (x: number, y: number) => `${x * VIEW_WIDTH} ${y * VIEW_HEIGHT}`;
  // The flags ask for the short arc, clockwise on the screen. The first band starts at about 12
  // and 71, level with the centre.
  return `M ${point(x1, y1)} A ${BAND_RADIUS} ${BAND_RADIUS} 0 0 1 ${point(x2, y2)}`;
}

type GaugeChartProps = {
  /** 0 at the left end, 100 at the right one. */
  value?: number;
  /** Goes before the width, which then follows from it. */
  height?: number;
  width?: number;
  valueColor?: string;
};

/** A score on a half circle from green to red. */
export function GaugeChart({
  value = 0,
  height,
  width = 120,
  valueColor = 'var(--foreground)',
}: GaugeChartProps) {
  // A height of 40 gives a width of 65, whatever `width` says.
  const drawnWidth = height === undefined ? width : (height * VIEW_WIDTH) / VIEW_HEIGHT;
  const drawnHeight = height ?? (width * VIEW_HEIGHT) / VIEW_WIDTH;
  const isScore = typeof value === 'number' && !Number.isNaN(value);
  // 0 gives π, the left end; 50 gives π/2, the top; 100 gives 0, the right end. The sine is
  // subtracted below because y grows downwards in an svg.
  const angle = Math.PI - (value / 100) * Math.PI;
  const marker = isScore
    ? { cx: CENTER.x + MARKER_RADIUS * Math.cos(angle), cy: CENTER.y - MARKER_RADIUS * Math.sin(angle) }
    : { cx: 0, cy: 0 };
  // Only the text is rounded; the marker stands at the exact value.
  const text = isScore ? Math.round(value) : '-';

  return (
    <span
      role="img"
      aria-label={String(text)}
      className="relative inline-block shrink-0"
      style={{ width: drawnWidth, height: drawnHeight }}
    >
      <svg viewBox={`0 0 ${VIEW_WIDTH} ${VIEW_HEIGHT}`} className="size-full" aria-hidden="true">
        {BANDS.map((band, index) => (
          <path
            key={band[0]}
            d={bandPath(band)}
            fill="none"
            stroke={`var(--gauge-${index + 1})`}
            strokeWidth={BAND_WIDTH}
            strokeLinecap="round"
          />
        ))}
        <circle
          {...marker}
          visibility={isScore ? undefined : 'hidden'}
          r={0.0462 * VIEW_WIDTH}
          fill="var(--foreground)"
          stroke="var(--background)"
          strokeWidth={0.0231 * VIEW_WIDTH}
        />
      </svg>
      <span
        className="absolute inset-x-0 bottom-0.5 text-center leading-none font-medium"
        style={{ color: valueColor, fontSize: Math.min(Math.max(width * 0.14, 13), drawnHeight * 0.45) }}
      >
        {text}
      </span>
    </span>
  );
}
