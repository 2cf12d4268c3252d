import { memo } from 'react';
import { Badge } from '@/components/Badge';
import { ActionTip } from '@/components/values/ActionTip';
import { STRATEGY_OPTIMIZER_HELP, VALUE_DESCRIPTIONS } from './balance-texts';
import { RulerSlider } from './RulerSlider';

interface Props {
  /** 0: return alone decides, 100: the chance of profit alone. */
  tickValue: number;
  onChange: (mix: number) => void;
  className?: string;
}

export const ProfitChanceBalancer = memo(function ProfitChanceBalancer({
  tickValue,
  onChange,
  className,
}: Props) {
  const meaning = VALUE_DESCRIPTIONS.find(({ max }) => max >= tickValue) ?? VALUE_DESCRIPTIONS.at(-1);
  return (
    <div className={className}>
      <div className="mb-1 flex items-center justify-center gap-2">
        <b className="w-9 text-right tabular-nums">{tickValue}%</b>
        <Badge variant="secondary">{meaning?.label}</Badge>
        <ActionTip
          trigger={<span className="text-muted-foreground">如何选择？</span>}
          content={<BalanceHelp />}
          showIcon={false}
        />
      </div>
      <RulerSlider value={tickValue} onChange={onChange} />
    </div>
  );
});

function BalanceHelp() {
  const { title, description, sections } = STRATEGY_OPTIMIZER_HELP.profitChanceBalance;
  return (
    <div className="flex flex-col gap-1.5">
      <b>{title}</b>
      <p>{description}</p>
      {sections.map((section) => (
        <div key={section.title}>
          <p className="font-semibold text-primary-ink">{section.title}</p>
          <p>{section.content}</p>
        </div>
      ))}
    </div>
  );
}
