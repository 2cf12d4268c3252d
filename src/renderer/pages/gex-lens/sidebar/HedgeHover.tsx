/*
 * Explains behind an info button how many lots of the underlying future would balance the net
 * exposure in theory. The net value is converted once with the spot and multiplier of the hedge,
 * and that count serves both the meaning and the directions. The call and put values go through
 * the same conversion for a breakdown, which appears only when both are known.
 */
import { InfoIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import { useTipPress } from '@/components/values/use-tip-press';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';
import { GEX_TERMS } from '../records/gex-terms';
import { type GexLegs, gexYiYuanAbs, lots, perceivableGex } from '../records/gex-values';
import type { GexHedge } from '../structure/key-levels';

interface Props extends GexLegs {
  netGexBn: number;
  hedge: GexHedge;
}

const grouped = (value: number) => value.toLocaleString();

/**
 * From one lot on it names the count. Below that it says less than one lot and points to the
 * breakdown further down, since two large legs can leave next to nothing as their net.
 */
function Meaning({ netGexBn, hedge, count }: Props & { count: number }) {
  const change = `标的价格每变动 1%,期权做市商组合的 Delta 名义值理论上变动约 ${gexYiYuanAbs(netGexBn)} 亿元,`;
  return (
    <p>
      {GEX_TERMS.netGex.label} {perceivableGex(netGexBn)} 的含义: {change}
      {count >= 1 ? (
        <>
          若维持 Delta 中性，理论再平衡量折合 {hedge.underlying} 期货约 <b>{grouped(count)}</b> 手。
        </>
      ) : (
        `折合 ${hedge.underlying} 期货不足 1 手(Call/Put 两端基本抵消),分量见下。`
      )}
    </p>
  );
}

/**
 * The sign only picks the wording: from zero up it is selling into a rise and buying into a fall,
 * below zero the other way round. The count comes in already formatted.
 */
function Directions({ netGexBn, count }: { netGexBn: number; count: ReactNode }) {
  return netGexBn >= 0 ? (
    <p>
      估算净 Gamma 为正:若价格上涨 1%,理论再平衡方向为卖出约 {count} 手; 若价格下跌 1%,则为买入约 {count}{' '}
      手。若实际进行这种反向对冲，可能缓和波动。
    </p>
  ) : (
    <p>
      估算净 Gamma 为负:若价格上涨 1%,理论再平衡方向为买入约 {count} 手; 若价格下跌 1%,则为卖出约 {count}{' '}
      手。若实际进行这种同向对冲，可能放大波动。
    </p>
  );
}

/** The net exposure in lots of the future that would balance it. */
export function HedgeHover(props: Props) {
  const { netGexBn, callGexBn, putGexBn, hedge } = props;
  const press = useTipPress();
  // By the formula at the foot of the tip, 0.5 at a spot of 4000 and a multiplier of 10 makes 0.5
  // × 10⁹ ÷ 40000 = 12500 lots.
  const lotsOf = (bn: number) => lots(bn, hedge.spot, hedge.mult);
  const count = lotsOf(netGexBn);
  return (
    <Tooltip {...press.tip}>
      <TooltipTrigger asChild>
        <button
          type="button"
          aria-label="单位换算"
          className="cursor-help rounded-full text-muted-foreground hover:text-foreground"
          {...press.trigger}
        >
          <InfoIcon className="size-3.5" />
        </button>
      </TooltipTrigger>
      <TooltipContent side="top" align="end" className="grid max-w-140 gap-2 p-3 text-pretty">
        <p className="font-semibold">单位换算 · 理论对冲量</p>
        <Meaning {...props} count={count} />
        <Directions netGexBn={netGexBn} count={grouped(count)} />
        {callGexBn !== null && putGexBn !== null && (
          <p>
            分量参考:Call 端 {perceivableGex(callGexBn)} ≈ {grouped(lotsOf(callGexBn))} 手 · Put 端{' '}
            {perceivableGex(putGexBn)} ≈ {grouped(lotsOf(putGexBn))} 手
            (同一公式折算;两端方向可相反并相互抵消,主数字按净额计,是净手数的构成分解,非两笔独立交易)。
          </p>
        )}
        <p className="border-t pt-2 text-2xs text-muted-foreground">
          换算:手数 ≈ |净GEX|×10⁹ ÷ (现价 {grouped(hedge.spot)} × 乘数 {grouped(hedge.mult)}
          );线性静态近似,取整到手。 以上为基于期权持仓结构的线性静态换算;
          不代表任何机构的实际交易或订单。合约乘数为交易所公开规格。
        </p>
      </TooltipContent>
    </Tooltip>
  );
}
