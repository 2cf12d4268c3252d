/*
 * Draws a small chart window from fixed sample data: a toolbar on top, drawing tools on the left,
 * prices on the right, and volume bars below the candles. Lines and texts are placed by hand in
 * the units of Picture's view box, so the parts fit only as long as their numbers agree with the
 * frame lines.
 */
import { Candles, GAIN, Labels, LOSS, lineThrough } from './drawing';
import { Picture, type PictureProps } from './Picture';

/**
 * Fifteen entries, as many as in VOLUMES: candles and bars both advance by 8 units per entry, so
 * the two lists should stay equally long.
 */
const CLOSES = [56, 51, 53, 46, 49, 42, 44, 37, 40, 32, 35, 27, 30, 21, 24];
/**
 * Points as x and y. In SVG y grows downwards, so going from 56 to 25 makes the line climb.
 */
const AVERAGE = [
  [18, 56],
  [40, 50],
  [62, 44],
  [84, 37],
  [106, 30],
  [126, 25],
] as const;
/**
 * Bar heights in drawing units. The tallest, 9, reaches up to y 70 and stays below the dividing
 * line at 66.
 */
const VOLUMES = [5, 7, 4, 8, 5, 6, 9, 4, 7, 5, 8, 6, 9, 5, 7];

/** Search, indicators, undo, redo, layout, camera, more; then the five drawing tools. */
const GLYPHS = [
  'M5 5.2a1.6 1.6 0 1 0 3.2 0a1.6 1.6 0 1 0 -3.2 0M7.8 6.4L9 7.6',
  'M43 7.5L45 4.5L47 6L49 3',
  'M70 5H73.5A1.5 1.5 0 0 1 73.5 8M71.5 3.5L70 5L71.5 6.5',
  'M82 5H78.5A1.5 1.5 0 0 0 78.5 8M80.5 3.5L82 5L80.5 6.5',
  'M118 3H124V8H118ZM121 3V8',
  'M132 4H138V8H132ZM134 6a1 1 0 1 0 2 0a1 1 0 1 0 -2 0',
  'M148 5.5H148.4M150.5 5.5H150.9M153 5.5H153.4',
  'M3.5 19H8.5M6 16.5V21.5',
  'M3.5 32L8.5 27',
  'M3.5 41C5 36 7 42 8.5 37',
  'M4 47H8M6 47V51.5',
  'M3.5 60L7 56.5L8.5 58L5 61.5Z',
];

/**
 * The font settings come after the props, so they win over the caller's and over the font that
 * Picture sets itself.
 */
export const SvgAdvancedChartPreview = (props: PictureProps) => (
  <Picture {...props} fontSize={4.4} fontFamily="var(--font-mono)">
    <path
      d="M0 11H164M12 11V80M140 11V80M12 66H140"
      stroke="currentColor"
      strokeWidth={0.4}
      strokeOpacity={0.3}
    />
    <path
      d="M29 3V8M40 3V8M66 3V8M114 3V8M128 3V8"
      stroke="currentColor"
      strokeWidth={0.4}
      strokeOpacity={0.3}
    />
    <path
      d={GLYPHS.join('')}
      stroke="currentColor"
      strokeWidth={0.7}
      strokeOpacity={0.75}
      strokeLinecap="round"
      strokeLinejoin="round"
    />
    <g fill="currentColor">
      <text x={13} y={7.4} fontWeight={600}>
        AU
      </text>
      <text x={31.5} y={7.4}>
        5m
      </text>
      <text x={51} y={7.4}>
        指标
      </text>
    </g>
    <Candles closes={CLOSES} left={20} step={8} />
    <path d={lineThrough(AVERAGE)} stroke="var(--preview-pending)" strokeWidth={0.9} />
    <path d="M12 24H140" stroke={LOSS} strokeWidth={0.5} strokeDasharray="2 1.5" />
    <path d="M138 22H141V26H138Z" fill={LOSS} />
    <text x={144} y={25.6} fill={LOSS} fontWeight={600}>
      5155
    </text>
    <g fill="currentColor" fillOpacity={0.7}>
      <Labels labels={['5148', '5140', '5134']} x={144} y={38} dy={12} anchor="start" />
      <Labels labels={['09:30', '15:00']} x={22} y={64} dx={106} />
    </g>
    {VOLUMES.map((height, index) => {
      // The last bar, index 14, starts at 128 and ends at 133, short of the price scale at 140.
      // Colors simply alternate and do not follow the closes.
      const x = 16 + index * 8;
      return (
        <rect
          key={x}
          x={x}
          y={79 - height}
          width={5}
          height={height}
          fill={index % 2 === 0 ? LOSS : GAIN}
          fillOpacity={0.6}
        />
      );
    })}
  </Picture>
);
