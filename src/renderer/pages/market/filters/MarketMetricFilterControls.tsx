import { MarketMetricFilterButton } from './MarketMetricFilterButton';
import { MarketMetricQuickFilter } from './MarketMetricQuickFilter';
import { MARKET_METRIC_TOOLBAR_QUICK_FIELDS, type MarketMetricFilters } from './metric-fields';

interface Props {
  value: MarketMetricFilters;
  onApply: (filters: MarketMetricFilters) => void;
}

export function MarketMetricFilterControls(props: Props) {
  return (
    <>
      {MARKET_METRIC_TOOLBAR_QUICK_FIELDS.map((field) => (
        <MarketMetricQuickFilter key={field} field={field} {...props} />
      ))}
      <MarketMetricFilterButton {...props} />
    </>
  );
}
