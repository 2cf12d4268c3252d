import { ToggleGroup, ToggleGroupItem } from '@/ui/ToggleGroup';

/** In percent of the view. */
const WIDTH_PRESETS = [
  { id: 'full', label: '100%', value: 100 },
  { id: 'large', label: '80%', value: 80 },
  { id: 'medium', label: '60%', value: 60 },
  { id: 'small', label: '40%', value: 40 },
];

interface Props {
  value: number;
  onChange: (value: number) => void;
  className?: string;
}

/** How wide the chart is drawn. */
export function WidthControl({ value, onChange, className }: Props) {
  const chosen = WIDTH_PRESETS.find((preset) => preset.value === value);
  return (
    <ToggleGroup
      type="single"
      aria-label="图表宽度"
      className={className}
      value={chosen?.id ?? ''}
      onValueChange={(id) => {
        const preset = WIDTH_PRESETS.find((known) => known.id === id);
        if (preset) onChange(preset.value);
      }}
    >
      {WIDTH_PRESETS.map(({ id, label }) => (
        <ToggleGroupItem key={id} value={id}>
          {label}
        </ToggleGroupItem>
      ))}
    </ToggleGroup>
  );
}
