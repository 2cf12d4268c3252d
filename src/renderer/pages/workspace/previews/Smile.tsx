import { GAIN, IV, LOSS, lineThrough, type Points, PRICE } from './drawing';

interface Props {
  current: Points;
  compared: Points;
  /** Left edge and height of each bar of open interest. */
  puts: Points;
  calls: Points;
  baseLine: number;
  barWidth: number;
  /** Where the price stands, and where it stood. */
  prices: readonly [now: number, before: number];
  top: number;
  dot: number;
}

/** The volatility over the strikes, today's and the one that it is compared with, above the open interest. */
export function Smile({ current, compared, puts, calls, baseLine, barWidth, prices, top, dot }: Props) {
  const bars = (heights: Points) =>
    heights.map(([x, height]) => `M${x} ${baseLine}v${-height}h${barWidth}v${height}z`).join('');
  return (
    <>
      <path d={bars(puts)} fill={LOSS} fillOpacity={0.45} />
      <path d={bars(calls)} fill={GAIN} fillOpacity={0.45} />
      <path d={`M${prices[0]} ${top}V${baseLine}`} stroke={PRICE} strokeWidth={0.6} />
      <path
        d={`M${prices[1]} ${top}V${baseLine}`}
        stroke="currentColor"
        strokeOpacity={0.35}
        strokeWidth={0.4}
        strokeDasharray="1.2 1.2"
      />
      <g stroke="currentColor" strokeOpacity={0.38} strokeWidth={0.6}>
        <path d={lineThrough(compared)} strokeDasharray="2 1.4" />
        {compared.map(([x, y]) => (
          <circle key={x} cx={x} cy={y} r={dot * 0.7} fill="currentColor" fillOpacity={0.25} stroke="none" />
        ))}
      </g>
      <path d={lineThrough(current)} stroke={IV} strokeWidth={0.9} />
      {current.map(([x, y]) => (
        <circle key={x} cx={x} cy={y} r={dot} fill={IV} stroke="currentColor" strokeWidth={0.35} />
      ))}
    </>
  );
}
