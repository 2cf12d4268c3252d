import { cn } from '@/ui/cn';
import { MetricRangeInputs } from './MetricRangeInputs';
import { type MarketMetricField, type MarketMetricRange, metricConfig } from './metric-fields';
import { isMarketMetricRangeActive } from './metric-filters';
import { getRangeError } from './range-rules';

interface Props {
  field: MarketMetricField;
  range: MarketMetricRange;
  onChange: (range: MarketMetricRange) => void;
}

/** One figure's range, with its name and what is wrong with it. */
export function MetricRangeField({ field, range, onChange }: Props) {
  const config = metricConfig(field);
  const error = getRangeError(range, config);
  return (
    <div className="flex flex-col gap-1">
      <div className="flex items-center gap-1.5">
        <span
          className={cn(
            'size-1.5 rounded-full',
            isMarketMetricRangeActive(range) ? 'bg-primary' : 'bg-secondary',
          )}
        />
        <span title={config.description}>{config.label}</span>
        {error && (
          <span role="alert" className="ml-auto text-destructive">
            {error}
          </span>
        )}
      </div>
      <MetricRangeInputs config={config} range={range} error={error} onChange={onChange} strict />
    </div>
  );
}
