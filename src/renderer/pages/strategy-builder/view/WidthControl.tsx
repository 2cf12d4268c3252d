import { ChevronsLeftRightIcon } from 'lucide-react';
import { Button } from '@/ui/Button';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';
import { ToggleGroup, ToggleGroupItem } from '@/ui/ToggleGroup';
import { LabeledSlider } from '../../../shared/payoff/analysis/LabeledSlider';

/** In percent of the view. */
const WIDTH_PRESETS = [
  { id: 'full', label: '100%', value: 100 },
  { id: 'large', label: '80%', value: 80 },
  { id: 'medium', label: '60%', value: 60 },
  { id: 'small', label: '40%', value: 40 },
];
const LEAST_WIDTH = 30;
const STEP = 5;

interface Props {
  width: number;
  onWidthChange: (width: number) => void;
  className?: string;
}

/** How wide the chart is drawn. */
export function WidthControl({ width, onWidthChange, className }: Props) {
  const preset = WIDTH_PRESETS.find(({ value }) => value === width);
  return (
    <Popover>
      <PopoverTrigger asChild>
        <Button variant="outline" size="mini" title="调整图表宽度" className={className}>
          <ChevronsLeftRightIcon />
          {width}%
        </Button>
      </PopoverTrigger>
      <PopoverContent align="end" className="grid w-56 gap-2">
        <p className="text-muted-foreground">图表宽度</p>
        <ToggleGroup
          type="single"
          aria-label="图表宽度"
          value={preset?.id ?? ''}
          onValueChange={(id) => {
            const chosen = WIDTH_PRESETS.find((known) => known.id === id);
            if (chosen) onWidthChange(chosen.value);
          }}
        >
          {WIDTH_PRESETS.map(({ id, label }) => (
            <ToggleGroupItem key={id} value={id} className="flex-1">
              {label}
            </ToggleGroupItem>
          ))}
        </ToggleGroup>
        <LabeledSlider
          aria-label="图表宽度"
          value={[width]}
          min={LEAST_WIDTH}
          max={100}
          step={STEP}
          labels={[`${LEAST_WIDTH}%`, '100%']}
          onValueChange={([next]) => next !== undefined && onWidthChange(next)}
        />
      </PopoverContent>
    </Popover>
  );
}
