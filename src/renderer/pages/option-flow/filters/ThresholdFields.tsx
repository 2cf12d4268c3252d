import { type ReactNode, useId } from 'react';
import { NumberInput } from '@/components/number-input/NumberInput';
import { ActionTip } from '@/components/values/ActionTip';
import { cn } from '@/ui/cn';
import { RadioGroup, RadioGroupItem } from '@/ui/RadioGroup';
import { Slider } from '@/ui/Slider';
import {
  DEFAULT_THRESHOLDS,
  MIN_BURST_PREMIUM,
  MIN_PCT_MOVE,
  MIN_PCT_MOVE_PREMIUM,
  MIN_SINGLE_PREMIUM,
  MIN_VOLUME,
  type OptionFlowFilterSettings,
  type SingleTradeMetric,
} from '../alerts/filter-alerts';
import { OPTION_FLOW_RULES, type OptionFlowRuleKind } from '../table/labels';
import { RULE_TYPE_TIP_ITEM_CONTENT } from '../table/rule-tips';
import { getPctMoveSliderMax } from './filter-draft';

type Threshold = 'minVolume' | 'minSinglePremium' | 'minPctMovePremium' | 'minBurstPremium';

const METRICS: readonly { metric: SingleTradeMetric; label: string; field: Threshold; min: number }[] = [
  { metric: 'volume', label: '区间成交量 ≥（手）', field: 'minVolume', min: MIN_VOLUME },
  { metric: 'premium', label: '区间成交额 ≥（元）', field: 'minSinglePremium', min: MIN_SINGLE_PREMIUM },
];

const isMetric = (value: string): value is SingleTradeMetric => value === 'volume' || value === 'premium';

interface Props {
  draft: OptionFlowFilterSettings;
  onChange: (patch: Partial<OptionFlowFilterSettings>) => void;
}

/** How large a trade or a move must be for each kind of alert. */
export function ThresholdFields({ draft, onChange }: Props) {
  const id = useId();
  const { singleTradeMetric = DEFAULT_THRESHOLDS.singleTradeMetric, minPctMove } = draft;
  const sliderMax = getPctMoveSliderMax(minPctMove);

  const field = (name: Threshold, label: string, min: number, disabled = false) => (
    <span className="flex items-center gap-2">
      <NumberInput
        aria-label={label}
        value={draft[name] ?? DEFAULT_THRESHOLDS[name]}
        min={min}
        disabled={disabled}
        onChange={(value) => onChange({ [name]: value })}
        className="w-32"
      />
      <span className="text-2xs text-muted-foreground">最低 {min.toLocaleString('zh-CN')}</span>
    </span>
  );

  return (
    <div className="flex flex-col gap-3">
      <Group rule="singleTrade" note="：选择一项作为过滤条件">
        <RadioGroup
          value={singleTradeMetric}
          onValueChange={(value) => isMetric(value) && onChange({ singleTradeMetric: value })}
          className="gap-2.5"
        >
          {METRICS.map(({ metric, label, field: name, min }) => {
            const isSelected = metric === singleTradeMetric;
            return (
              <div key={metric} className="flex flex-col gap-1">
                <span className="flex items-center gap-1.5">
                  <RadioGroupItem value={metric} id={`${id}${metric}`} />
                  <label
                    htmlFor={`${id}${metric}`}
                    className={cn('cursor-pointer', !isSelected && 'text-muted-foreground')}
                  >
                    {label}
                  </label>
                </span>
                <span className="pl-5">{field(name, label, min, !isSelected)}</span>
              </div>
            );
          })}
        </RadioGroup>
      </Group>
      <Group rule="pctMove" note="：同时满足以下两项">
        <span>1分钟涨幅 ≥（%）</span>
        <Slider
          min={MIN_PCT_MOVE}
          max={sliderMax}
          step={0.1}
          value={[minPctMove]}
          onValueChange={([value = minPctMove]) => onChange({ minPctMove: value })}
          thumbLabels={['1分钟涨幅']}
        />
        <span className="flex justify-between text-2xs text-muted-foreground">
          <span>{MIN_PCT_MOVE}%</span>
          <span className="font-semibold text-foreground">{minPctMove.toFixed(1)}%</span>
          <span>{sliderMax}%</span>
        </span>
        <span>成交额 ≥（元）</span>
        {field('minPctMovePremium', '走势异动成交额', MIN_PCT_MOVE_PREMIUM)}
      </Group>
      <Group rule="repeatedBurst" note="：2秒内成交额 ≥（元）">
        {field('minBurstPremium', '连续成交2秒内成交额', MIN_BURST_PREMIUM)}
      </Group>
    </div>
  );
}

function Group({ rule, note, children }: { rule: OptionFlowRuleKind; note: string; children: ReactNode }) {
  const { label, color } = OPTION_FLOW_RULES[rule];
  return (
    <div className="flex flex-col gap-1.5 rounded-md border bg-background p-2.5">
      <div className="flex items-center">
        <ActionTip
          trigger={
            <span className="font-semibold" style={{ color }}>
              {label}
            </span>
          }
          content={RULE_TYPE_TIP_ITEM_CONTENT[rule]}
          side="top"
          align="start"
        />
        {note}
      </div>
      {children}
    </div>
  );
}
