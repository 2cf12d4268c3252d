/*
 * Builds the tooltips that explain what triggers each alert rule and which threshold can be set.
 * Name and colour come from OPTION_FLOW_RULES, so a change there reaches the tips too. The blocks
 * are made once, when the module loads, and are offered both by kind and stacked together.
 */
import type { ReactNode } from 'react';
import { OPTION_FLOW_RULES, type OptionFlowRuleKind } from './labels';

function ruleTip(kind: OptionFlowRuleKind, trigger: ReactNode, threshold: string) {
  const { label, color } = OPTION_FLOW_RULES[kind];
  // The key is needed because the stacked tip below renders these blocks as an array.
  return (
    <div key={kind} className="flex flex-col gap-1">
      <strong style={{ color }}>{label}：</strong>
      <div className="grid grid-cols-[2rem_auto] gap-y-0.5">
        <span className="text-muted-foreground">触发</span>
        <span>{trigger}</span>
        <span className="text-muted-foreground">阈值</span>
        <span>{threshold}</span>
      </div>
    </div>
  );
}

export const RULE_TYPE_TIP_ITEM_CONTENT: Readonly<Record<OptionFlowRuleKind, ReactNode>> = {
  singleTrade: ruleTip('singleTrade', '3秒内的单笔成交手数', '可自定义成交手数阈值'),
  pctMove: ruleTip('pctMove', '1分钟内的价格涨幅', '可自定义涨幅阈值'),
  repeatedBurst: ruleTip(
    'repeatedBurst',
    <>
      2秒内连续5次以上同向
      <br />
      成交且价格单调变化
    </>,
    '可自定义成交金额阈值',
  ),
};

export const RULE_TYPE_TIP_CONTENT = (
  <div className="flex flex-col gap-2.5">{Object.values(RULE_TYPE_TIP_ITEM_CONTENT)}</div>
);
