/*
 * Draws three small charts from fixed sample data: a year's history, smiles by month and bars by
 * month. The two line charts hand each series to heroSeriesToPath with a field and a range, and
 * the bars are plain HTML sized by their value. Colours travel with the data, so legend and curve
 * match.
 */
import { HERO_AU_ATMV, HERO_AU_MEAN, HERO_AU_RV22, heroSeriesToPath, SAMPLE_MONTHS } from './sample-data';

/**
 * The same pair sets the viewBox and the path's scale; two different sizes would put the lines out
 * of the frame or leave part of it unused.
 */
const HISTORY_FIELD = [640, 120] as const;
/**
 * One range for all three lines, so that their heights can be compared.
 */
const HISTORY_RANGE = [10, 70] as const;
const SMILE_FIELD = [300, 96] as const;
const SMILE_RANGE = [22, 26.5] as const;

/**
 * SVG paints in this order, so the implied line lies on top. The mean is repeated once per ATM
 * value, to make a flat line with as many points. Entries without a dash leave the attribute out
 * and are drawn solid.
 */
const HISTORY_LINES = [
  {
    name: '均值',
    values: HERO_AU_ATMV.map(() => HERO_AU_MEAN),
    color: 'var(--sample-mean)',
    width: 1.2,
    dash: '6 5',
  },
  { name: 'RV22', values: HERO_AU_RV22, color: 'var(--sample-realised)', width: 1.6 },
  { name: 'ATM 隐波', values: HERO_AU_ATMV, color: 'var(--sample-implied)', width: 1.8 },
];

/**
 * Takes just name and colour, so HISTORY_LINES can be passed as it is. Names are keys and must
 * differ.
 */
const Legend = ({ entries }: { entries: readonly { name: string; color: string }[] }) => (
  <p className="mb-2 flex flex-wrap gap-x-3 gap-y-1 text-2xs text-code-plain">
    {entries.map(({ name, color }) => (
      <span key={name} className="flex items-center gap-1">
        <span className="h-0.5 w-3" style={{ background: color }} />
        {name}
      </span>
    ))}
  </p>
);

/**
 * The drawing is stretched to its box without keeping its proportions, and the strokes with it: in
 * a box 320 px wide, the 640 units across shrink to half.
 */
export const HeroAtmHistoryChart = () => (
  <>
    <Legend entries={HISTORY_LINES} />
    <svg
      viewBox={`0 0 ${HISTORY_FIELD.join(' ')}`}
      preserveAspectRatio="none"
      className="h-30 w-full"
      role="img"
      aria-label="AU 近月 ATM 隐波与 RV22 一年对比"
    >
      {HISTORY_LINES.map(({ name, values, color, width, dash }) => (
        <path
          key={name}
          d={heroSeriesToPath(values, HISTORY_FIELD, HISTORY_RANGE)}
          fill="none"
          stroke={color}
          strokeWidth={width}
          strokeDasharray={dash}
        />
      ))}
    </svg>
  </>
);

/**
 * Each month's colour is used for both its legend entry and its curve, and the months share one
 * range.
 */
export const HeroSmileChart = () => (
  <>
    <Legend
      entries={SAMPLE_MONTHS.map(({ month, days, color }) => ({ name: `${month} (${days})`, color }))}
    />
    <svg
      viewBox={`0 0 ${SMILE_FIELD.join(' ')}`}
      preserveAspectRatio="none"
      className="h-24 w-full"
      role="img"
      aria-label="AU 各到期月波动率微笑"
    >
      {SAMPLE_MONTHS.map(({ month, smile, color }) => (
        <path
          key={month}
          d={heroSeriesToPath(smile, SMILE_FIELD, SMILE_RANGE)}
          fill="none"
          stroke={color}
          strokeWidth={1.8}
        />
      ))}
    </svg>
  </>
);

/**
 * Bar height starts from 20%, not from zero, to make small differences visible: 22.5 gives (2.5 /
 * 5) * 72 = 36 px and 25 gives 72 px. Values near or below 20 get the least height of 8 px, and
 * nothing caps the height above 25. Screen readers skip the whole chart, labels included.
 */
export const HeroTermBars = () => (
  <div aria-hidden="true" className="flex items-end justify-between gap-3 text-center text-2xs">
    {SAMPLE_MONTHS.map(({ month, days, atTheMoney, color }) => (
      <div key={month} className="flex flex-1 flex-col items-center gap-1">
        <span className="tabular-nums">{atTheMoney.toFixed(1)}%</span>
        <span
          className="w-full max-w-9 rounded-t-sm"
          style={{ height: Math.max(8, ((atTheMoney - 20) / 5) * 72), background: color }}
        />
        <span className="text-code-plain">
          {month}
          <br />({days})
        </span>
      </div>
    ))}
  </div>
);
