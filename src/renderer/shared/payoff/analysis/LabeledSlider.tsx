import type { ComponentProps } from 'react';
import { cn } from '@/ui/cn';
import { Slider } from '@/ui/Slider';

/** Half of the slider's thumb, which stays inside the track: by so much its middle is off the ends. */
const THUMB_RADIUS = 7;

type LabeledSliderProps = ComponentProps<typeof Slider> & {
  labels?: readonly string[];
  /** Where the labels stand; spread evenly otherwise. */
  tickValues?: readonly number[];
  showTicks?: boolean;
};

/** A slider with names for some of its values, each under the thumb's middle. */
export function LabeledSlider({
  labels = [],
  tickValues,
  showTicks = true,
  min = 0,
  max = 100,
  className,
  ...props
}: LabeledSliderProps) {
  const ticks =
    tickValues ?? labels.map((_, index) => min + (index / Math.max(1, labels.length - 1)) * (max - min));
  const placeOf = (value: number | undefined) => {
    const share = value === undefined || max === min ? 0 : (value - min) / (max - min);
    return { left: `calc(${100 * share}% + ${THUMB_RADIUS * (1 - 2 * share)}px)` };
  };
  return (
    <div className={cn('relative w-full', className)}>
      {showTicks &&
        ticks.map((value) => (
          <span
            key={value}
            className="absolute top-0 size-0.75 -translate-x-1/2 rounded-full bg-muted-foreground/60"
            style={placeOf(value)}
          />
        ))}
      <Slider min={min} max={max} {...props} />
      {labels.length > 0 && (
        <div aria-hidden="true" className="relative h-3.5 text-2xs text-muted-foreground">
          {labels.map((label, index) => (
            <span
              key={label}
              className={cn(
                'absolute top-0 whitespace-nowrap',
                index > 0 && (index === labels.length - 1 ? '-translate-x-full' : '-translate-x-1/2'),
              )}
              style={placeOf(ticks[index])}
            >
              {label}
            </span>
          ))}
        </div>
      )}
    </div>
  );
}
