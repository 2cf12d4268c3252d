/*
 * Explains a single contract: a curve of its theoretical time value until expiry, and beside it
 * the price, inputs and notes that the estimate rests on. The figures were worked out in the
 * references model; here they are scaled into the drawing and formatted. A reference without
 * amounts or inputs shows its notes alone, so the curve is drawn only for a complete one.
 */
import { referenceCurve, type TimeValueReference } from '../model/references';
import { formatCount, formatMoney, formatPercent, formatTime } from '../model/texts';

/**
 * In units of the drawing's 320 by 142 view box: the curve spans x from 36 to 300 and y from 112
 * at zero up to 30 at the peak. The rest is room for the labels.
 */
const [LEFT, WIDTH, BASE, HEIGHT] = [36, 264, 112, 82];

function Curve({ reference }: { reference: TimeValueReference }) {
  const { contract, inputs } = reference;
  // The points must not be empty, since the last one gives the duration.
  const points = referenceCurve(reference);
  // At least 1 yuan, which avoids dividing by zero when the contract has no time value left and
  // keeps tiny remainders flat instead of blowing them up to full height.
  const peak = Math.max(1, ...points.map((point) => point.time_value_cny_per_lot));
  // A curve without any duration would divide 0 by 0; with 1 its points stand at the left edge.
  const duration = points.at(-1)!.elapsed_hours || 1;
  const line = points
    .map(({ elapsed_hours: hours, time_value_cny_per_lot: value }) => {
      // Of 48 hours, hour 12 lies at 36 + 0.25 * 264 = 102.
      const x = LEFT + (hours / duration) * WIDTH;
      // SVG's y grows downwards, so the height is taken from the base: 50 of a peak of 200 lies at
      // 112 - 0.25 * 82 = 91.5. The same string feeds the line and the filled area, which adds the
      // two corners on the base.
      return `${x.toFixed(2)},${(BASE - (value / peak) * HEIGHT).toFixed(2)}`;
    })
    .join(' ');
  const right = contract.cp === 'C' ? '看涨' : '看跌';
  return (
    <figure className="w-full max-w-[360px] min-w-60 shrink-0">
      <figcaption className="flex justify-between">
        <b>
          {right} · {formatCount(contract.strike)}
        </b>
        <span className="text-muted-foreground">时间价值 · 元/手</span>
      </figcaption>
      <svg
        role="img"
        aria-label={`${contract.series} ${contract.strike} ${right}的理论时间价值衰减曲线`}
        viewBox="0 0 320 142"
        className="w-full fill-none text-[10px]"
      >
        {[0, 0.5, 1].map((part) => (
          <g key={part}>
            <line
              x1={LEFT}
              x2={LEFT + WIDTH}
              y1={BASE - part * HEIGHT}
              y2={BASE - part * HEIGHT}
              className="stroke-border"
            />
            <text x={29} y={BASE - part * HEIGHT + 4} textAnchor="end" className="fill-muted-foreground">
              {formatMoney(part * peak)}
            </text>
          </g>
        ))}
        <polygon
          points={`${LEFT},${BASE} ${line} ${LEFT + WIDTH},${BASE}`}
          className="fill-open-interest"
          opacity={0.12}
        />
        <polyline points={line} className="stroke-open-interest" strokeWidth={1.8} />
        <g className="fill-muted-foreground">
          <text x={LEFT} y={130}>
            报价时
          </text>
          <text x={LEFT + WIDTH} y={130} textAnchor="end">
            到期 · 0
          </text>
        </g>
      </svg>
      <p className="text-[11px] text-muted-foreground">
        估值起点 {formatTime(inputs?.asof)} · 固定标的价格与年化波动率
      </p>
    </figure>
  );
}

/** Explains one contract's value, a lot at a time. */
export function TimeValueReferenceDetail({ reference }: { reference: TimeValueReference }) {
  // basis tells where the estimate comes from and picks the caution that goes with it: one for an
  // assumed volatility, one for an ask price. Donors are named whenever there are some. The
  // volatility is a fraction, so 0.2 is shown as 20 percent, and a missing one is passed to the
  // formatter as it is.
  const { contract, inputs, amounts, basis, donors, notes } = reference;
  // Without an estimate the notes are all there is to show, joined into one line.
  if (!amounts || !inputs) return <p className="text-muted-foreground">{notes.join('；')}</p>;
  return (
    <section className="flex flex-wrap gap-4 rounded-md border p-3">
      <Curve reference={reference} />
      <div className="grid min-w-60 flex-1 content-start gap-1.5">
        <b>
          {reference.label} · {contract.instrument ?? contract.contract_id}
        </b>
        <p>
          参考价 {formatCount(amounts.price)} 点 · 标的 {formatCount(inputs.forward)} · 年化波动率（IV）{' '}
          {formatPercent(reference.iv && reference.iv * 100)} · 每点乘数 {formatCount(inputs.multiplier)}
        </p>
        <p>
          原始买一 {formatCount(contract.bid)} / 卖一 {formatCount(contract.ask)}；观测{' '}
          {formatTime(contract.observed_at)}。
        </p>
        {donors.length > 0 && <p>波动率参考合约：{donors.join('、')}。属于同月模型估算，并非本档成交价。</p>}
        {basis === 'assumed_iv' && (
          <p>本档及同月可匹配的报价无法反推出波动率，按所填年化波动率做情景估算；该波动率不是市场观测值。</p>
        )}
        {basis === 'ask' && <p>卖一是卖方挂出的价格，不代表你可以按这个价卖出成交。</p>}
        {notes.map((note) => (
          <p key={note} className="text-muted-foreground">
            {note}
          </p>
        ))}
      </div>
    </section>
  );
}
