import { useOptionQuoteMetrics } from '../option-metrics/use-option-quote-metrics';
import { ContentShareDialog } from '../share/ContentShareDialog';
import { VolatilityShareCard, type VolatilityShareCardProps } from './VolatilityShareCard';

interface Props extends Pick<VolatilityShareCardProps, 'chart' | 'title' | 'productUnd' | 'chartImageUrl'> {
  onClose: () => void;
}

/** Previews what is shared, with the public link of the product's volatilities. */
export function VolatilityShareDialog({ onClose, ...content }: Props) {
  const { chart, productUnd } = content;
  const { metrics } = useOptionQuoteMetrics(productUnd, chart.currentExpiry);
  return (
    <ContentShareDialog
      path={`/volatility/analysis/${encodeURIComponent(productUnd)}`}
      name="波动率"
      facts={{
        share_kind: 'volatility',
        source: 'volatility_chart_expanded',
        product_und: productUnd,
        expiry: chart.currentExpiry,
      }}
      renderCard={(url) => <VolatilityShareCard {...content} url={url} metrics={metrics} />}
      onClose={onClose}
    />
  );
}
