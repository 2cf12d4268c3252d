import type { DevlensEpisode } from '@/http/deviations/deviations-contract';
import { money, number } from '../model/event-texts';
import { type PayoffPlot, payoff, plotScales } from '../model/payoff';

type Priced = Pick<DevlensEpisode, 'legs' | 'economics'>;

const plotOf = ({ legs, economics }: Priced) => payoff(legs, economics?.mult, economics?.fee_cny);

/** Amber where some price at expiry loses money. */
const lineColor = ({ points }: PayoffPlot) =>
  points.some(([, value]) => value < 0) ? 'stroke-warning' : 'stroke-down';

/** What one group is worth at expiry, in a row of the table. */
export function PayoffSparkline(episode: Priced) {
  const plot = plotOf(episode);
  if (!plot) return <span className="text-muted-foreground opacity-60">—</span>;
  const { xOf, yOf } = plotScales(plot, [2, 148], [28, 3]);
  return (
    <svg
      role="img"
      aria-label="到期结构示意"
      width={150}
      height={40}
      className="inline-block fill-none stroke-border font-mono"
    >
      <title>到期结构示意</title>
      <line x1={0} x2={150} y1={yOf(0)} y2={yOf(0)} strokeDasharray={2} />
      {plot.strikes.map((strike) => (
        <g key={strike}>
          <line x1={xOf(strike)} x2={xOf(strike)} y1={3} y2={28} opacity={0.7} />
          <text
            x={xOf(strike)}
            y={38}
            textAnchor="middle"
            fontSize={8}
            className="fill-muted-foreground stroke-none"
          >
            {number(strike)}
          </text>
        </g>
      ))}
      <polyline
        points={plot.points.map(([price, value]) => `${xOf(price)},${yOf(value)}`).join(' ')}
        className={lineColor(plot)}
        strokeWidth={1.5}
        strokeLinejoin="round"
        strokeLinecap="round"
      />
    </svg>
  );
}

/** The same in the details, with its figures. */
export function PayoffChart(episode: Priced) {
  const plot = plotOf(episode);
  if (!plot) return <p className="text-muted-foreground">报价、类型或乘数不完整，暂不绘制到期结构。</p>;
  const { xOf, yOf } = plotScales(plot, [38, 348], [140, 32]);
  return (
    <svg
      role="img"
      aria-label="每组到期损益示意，已扣接口计入的手续费，非收益预测"
      viewBox="0 0 380 177"
      className="w-full fill-none stroke-border font-mono text-[11px]"
    >
      <line x1={38} x2={350} y1={yOf(0)} y2={yOf(0)} strokeDasharray="4 4" />
      {plot.strikes.map((strike) => (
        <line key={strike} x1={xOf(strike)} x2={xOf(strike)} y1={25} y2={148} />
      ))}
      <polyline
        points={plot.points.map(([price, value]) => `${xOf(price)},${yOf(value)}`).join(' ')}
        className={lineColor(plot)}
        strokeWidth={2}
        strokeLinejoin="round"
      />
      <g className="fill-muted-foreground stroke-none">
        {plot.strikes.map((strike) => (
          <text key={strike} x={xOf(strike)} y={164} textAnchor="middle">
            {number(strike)}
          </text>
        ))}
        <text x={2} y={20}>
          元/组
        </text>
        <text x={2} y={yOf(0) + 4}>
          0
        </text>
        <text x={348} y={18} textAnchor="end">
          最高 {money(plot.high)} / 最低 {money(plot.low)}
        </text>
      </g>
    </svg>
  );
}
