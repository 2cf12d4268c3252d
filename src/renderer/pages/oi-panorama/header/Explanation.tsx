/*
 * Folds three fixed paragraphs on the figures into a native details element, which starts closed
 * and needs no React state to open.
 */
import { ChevronRightIcon } from 'lucide-react';

/**
 * Each text is also its own React key, so no two paragraphs may be the same.
 */
const PARAGRAPHS = [
  '象限只按价格与持仓变化分类，0归入非负侧，不能确认多头或空头在开仓、平仓。幅度是两轴变化的合成值，相对当前可见点的中位数比较。',
  '涨跌为主力合约最新价相对上一交易日结算基准的变化；持仓变化为有昨日持仓基准的各月份合约配对变化合计，占同一集合昨日持仓的比例。数值对应下方所选帧时点。',
  '持仓名义额按各合约持仓量×各自最新价×乘数求和；增减仓名义额按持仓变化率×昨日持仓名义基准折算。金额以亿元显示，均非保证金或真实资金流入流出。',
];

/** How the figures come about, for who wants to know. */
export const Explanation = () => (
  <details className="group border-b bg-card px-3 text-2xs text-muted-foreground">
    <summary className="flex h-6 cursor-pointer list-none items-center gap-1 select-none hover:text-foreground">
      <ChevronRightIcon className="size-3 transition-transform group-open:rotate-90" />
      价仓四象限 · 涨跌、增减仓与名义金额说明
    </summary>
    <div className="flex flex-col gap-1.5 pb-2.5 pl-4 text-xs">
      {PARAGRAPHS.map((text) => (
        <p key={text}>{text}</p>
      ))}
    </div>
  </details>
);
