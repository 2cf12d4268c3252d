import { cn } from '@/ui/cn';
import { Slider } from '@/ui/Slider';

const STEP = 10;
const TICKS = Array.from({ length: 11 }, (_, index) => index * STEP);
const LABELS = [
  { value: 0, text: '最大收益', place: '' },
  ...[20, 40, 60, 80].map((value) => ({ value, text: `${value}%`, place: '-translate-x-1/2' })),
  { value: 100, text: '最大胜率', place: '-translate-x-full' },
];

/** Half of the slider's thumb, whose middle stays that far off the track's ends. */
const THUMB_RADIUS = 7;
const placeOf = (value: number) => ({
  left: `calc(${value}% + ${(THUMB_RADIUS * (50 - value)) / 50}px)`,
});
const endOf = (value: number) =>
  value === 0 ? { left: 0 } : value === 100 ? { left: '100%' } : placeOf(value);

interface Props {
  /** 0 to 100 */
  value: number;
  onChange: (value: number) => void;
  className?: string;
}

/** A slider with eleven places. */
export const RulerSlider = ({ value, onChange, className }: Props) => (
  <div className={className}>
    <Slider
      aria-label="收益与胜率的平衡"
      value={[value]}
      step={STEP}
      onValueChange={([next = value]) => onChange(next)}
    />
    <div aria-hidden="true" className="relative h-2">
      {TICKS.map((tick) => (
        <span
          key={tick}
          className={cn(
            'absolute top-0 w-px',
            tick % 50 === 0 ? 'h-2' : 'h-1',
            tick <= value ? 'bg-primary-ink' : 'bg-muted-foreground/60',
          )}
          style={placeOf(tick)}
        />
      ))}
    </div>
    <div aria-hidden="true" className="relative h-4 text-2xs text-muted-foreground">
      {LABELS.map((label) => (
        <span
          key={label.value}
          className={cn(
            'absolute top-0.5 whitespace-nowrap',
            label.place,
            label.value === value && 'font-semibold text-primary-ink',
          )}
          style={endOf(label.value)}
        >
          {label.text}
        </span>
      ))}
    </div>
  </div>
);
