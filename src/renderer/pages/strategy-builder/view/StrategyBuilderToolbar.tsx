import { ChartLineIcon, FileTextIcon, PercentIcon, Table2Icon, WalletIcon } from 'lucide-react';
import { memo } from 'react';
import { OutputType } from '@/strategy-core/strategy/output-type';
import { Button } from '@/ui/Button';
import { StrategyIvSlider } from '../../../shared/payoff/analysis/StrategyIvSlider';
import { StrategyRangeSlider } from '../../../shared/payoff/analysis/StrategyRangeSlider';
import type { SessionViewMode } from '../../../shared/payoff/sessions/session-types';
import { useStrategyBuilderContext } from '../session/builder-context';
import { GreekMenu } from './GreekMenu';

const VIEW_OPTIONS = [
  { mode: 'chart', label: '图表', Icon: ChartLineIcon },
  { mode: 'table', label: '表格', Icon: Table2Icon },
] as const;

const OUTPUT_TYPES = [
  { type: OutputType.ProfitLoss, label: '盈亏', Icon: WalletIcon },
  { type: OutputType.PercentProfitLoss, label: '盈亏%', Icon: PercentIcon },
  { type: OutputType.ContractValue, label: '合约价值', Icon: FileTextIcon },
] as const;

// The strategy changes with every step of a drag, and few of these with it.
const RangeSlider = memo(StrategyRangeSlider);
const IvSlider = memo(StrategyIvSlider);

/** What the strategy is valued under, and what is shown of it. */
export function StrategyBuilderToolbar() {
  const { viewConfig, strategyState, ...builder } = useStrategyBuilderContext();
  return (
    // It stays in sight where the whole chart has room above it; on a lower page, where it is no box, its buttons alone.
    <div className="sticky -bottom-px z-10 contents flex-col bg-background [@container(height>=42rem)]:flex">
      <div className="-mx-3 grid grid-cols-2 gap-6 border-t px-3 pt-2">
        <RangeSlider range={viewConfig.impliedRange} onRangeChange={builder.handleRangeChange} />
        <IvSlider
          ivMultiplier={strategyState.ivMultiplier}
          currentIv={strategyState.currentIv ?? 1}
          onIvMultiplierChange={builder.handleIvMultiplierChange}
        />
      </div>
      <div className="@container -bottom-px z-10 -mx-3 bg-background px-3 py-2 [@container(height<42rem)]:border-t [@container(height>=25rem)]:sticky">
        <ViewChoices
          mode={viewConfig.mode}
          outputType={viewConfig.outputType}
          onModeChange={builder.handleModeChange}
          onOutputTypeChange={builder.handleOutputTypeChange}
        />
      </div>
    </div>
  );
}

interface ViewChoicesProps {
  mode: SessionViewMode;
  outputType: OutputType;
  onModeChange: (mode: SessionViewMode) => void;
  onOutputTypeChange: (outputType: OutputType) => void;
}

const ViewChoices = memo(function ViewChoices(props: ViewChoicesProps) {
  const { mode, outputType, onModeChange, onOutputTypeChange } = props;
  return (
    <div className="flex flex-col gap-2 @lg:grid @lg:grid-cols-[2fr_auto_4fr] @lg:items-center @lg:gap-3">
      <div className="flex gap-2">
        {VIEW_OPTIONS.map((option) => (
          <Choice
            key={option.mode}
            {...option}
            isChosen={option.mode === mode}
            onChoose={() => onModeChange(option.mode)}
          />
        ))}
      </div>
      <span aria-hidden="true" className="hidden h-5 w-px bg-border @lg:block" />
      <div className="flex flex-wrap gap-2">
        <GreekMenu outputType={outputType} onOutputTypeChange={onOutputTypeChange} />
        {OUTPUT_TYPES.map((option) => (
          <Choice
            key={option.type}
            {...option}
            isChosen={option.type === outputType}
            onChoose={() => onOutputTypeChange(option.type)}
          />
        ))}
      </div>
    </div>
  );
});

interface ChoiceProps {
  label: string;
  Icon: typeof ChartLineIcon;
  isChosen: boolean;
  onChoose: () => void;
}

const Choice = ({ label, Icon, isChosen, onChoose }: ChoiceProps) => (
  <Button
    size="xs"
    variant={isChosen ? 'default' : 'outline'}
    aria-pressed={isChosen}
    className="flex-1"
    onClick={onChoose}
  >
    <Icon />
    {label}
  </Button>
);
