import { Slider } from '@/ui/Slider';
import { DTE_RANGE, type DteRange } from './flow-filters';

interface Props {
  value: DteRange;
  onChange: (range: DteRange) => void;
  onRelease: () => void;
}

export function DateRangeSlider({ value, onChange, onRelease }: Props) {
  const [from, to] = value;
  const [min, max] = DTE_RANGE;
  return (
    <section className="flex flex-col gap-1">
      <h3 className="flex justify-between">
        到期日范围
        <span className="text-foreground">
          {from}天 – {to}天
        </span>
      </h3>
      <Slider
        min={min}
        max={max}
        step={1}
        value={value}
        thumbLabels={['最少天数', '最多天数']}
        onValueChange={([lower = min, upper = max]) => onChange([lower, upper])}
        onValueCommit={onRelease}
      />
      <p className="flex justify-between text-2xs text-muted-foreground">
        <span>近期(0天)</span>
        <span>中期</span>
        <span>远期(365天)</span>
      </p>
    </section>
  );
}
