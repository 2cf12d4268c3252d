import { type Ref, useImperativeHandle, useState } from 'react';
import { Slider } from '@/ui/Slider';
import type { SliderHandle } from './table-scroll';

interface Props {
  maxOffsetX: number;
  onChange: (value: number) => void;
  ref: Ref<SliderHandle>;
}

/** Moves the outer columns of both sides into view. */
export function HorizontalSlider({ maxOffsetX, onChange, ref }: Props) {
  const [value, setValue] = useState(0);
  const max = Math.max(0, Math.floor(maxOffsetX));
  useImperativeHandle(ref, () => ({ sync: setValue }), []);
  return (
    <Slider
      aria-label="左右滚动各列"
      min={0}
      max={max}
      step={1}
      disabled={max === 0}
      value={[Math.min(value, max)]}
      onValueChange={([next = 0]) => {
        setValue(next);
        onChange(next);
      }}
    />
  );
}
