import type { WidgetControlProps } from '../../../ground/desk/catalogue/widget-view';
import { selectionLabel } from '../../../shared/candles/settings/series-names';
import { useChartSubject } from '../../../shared/candles/subject/use-chart-subject';
import { ProductExpirationSelector } from '../header/ProductExpirationSelector';

/** The contract on the chart, and the way to another one. */
export function KlineChartHeaderActions({ instrumentLink, widgetId }: WidgetControlProps) {
  const { product, subject } = useChartSubject(instrumentLink, widgetId);
  const label = subject && selectionLabel(subject.profile, subject.expiration, subject.optionId);
  return (
    <ProductExpirationSelector
      compact
      profiles={product.profiles}
      activeProfile={subject?.profile ?? product.activeProfile}
      activeExpiration={subject?.expiration ?? (product.endedExpiration || product.activeExpiration)}
      productHighlightKey={product.productHighlightKey}
      productDisabled={product.isLoading}
      selectionLabel={label ?? undefined}
      onSelectProfile={product.setProductSelection}
    />
  );
}
