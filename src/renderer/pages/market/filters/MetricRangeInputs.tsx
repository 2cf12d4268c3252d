import { withDecimalPoint } from '@/shared-core/format/numbers';
import { cn } from '@/ui/cn';
import type { MarketMetricFieldConfig, MarketMetricRange } from './metric-fields';
import { NUMERIC_INPUT_PATTERN } from './range-rules';

interface Props {
  config: MarketMetricFieldConfig;
  range: MarketMetricRange;
  error: string | null;
  onChange: (range: MarketMetricRange) => void;
  /** Takes only what can become a number. */
  strict?: boolean;
}

const BOUNDS = [
  ['min', '最小值'],
  ['max', '最大值'],
] as const;

/** From and to of one figure, in one box. */
export function MetricRangeInputs({ config, range, error, onChange, strict = false }: Props) {
  return (
    <div
      className={cn(
        'flex h-8 items-center rounded-md border border-input bg-accent px-2 has-focus-visible:border-ring',
        error && 'border-destructive',
      )}
    >
      {BOUNDS.map(([bound, name], place) => (
        <span key={bound} className="contents">
          {place > 0 && <span className="px-1.5 text-muted-foreground">–</span>}
          <input
            value={range[bound]}
            placeholder={name}
            aria-label={`${config.label}${name}`}
            aria-invalid={error !== null}
            inputMode={config.inputType === 'integer' ? 'numeric' : 'decimal'}
            maxLength={config.maxLength}
            autoComplete="off"
            onChange={({ target }) => {
              const value = withDecimalPoint(target.value);
              if (!strict || NUMERIC_INPUT_PATTERN.test(value)) onChange({ ...range, [bound]: value });
            }}
            className="h-full w-0 min-w-0 flex-1 bg-transparent text-center outline-hidden"
          />
        </span>
      ))}
      {config.unit && <span className="pl-1 text-muted-foreground">{config.unit}</span>}
    </div>
  );
}
