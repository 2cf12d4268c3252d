import { useOptionQuoteMetrics } from '../option-metrics/use-option-quote-metrics';
import { ContentShareDialog } from '../share/ContentShareDialog';
import { VolatilityShareCard, type VolatilityShareCardProps } from './VolatilityShareCard';

/** What there is to share of a large smile. */
export interface VolatilityShareDialogProps
  extends Pick<
    VolatilityShareCardProps,
    'chart' | 'title' | 'productUnd' | 'chartImageUrl' | 'priceDecimals'
  > {
  productOpt: string;
  productHref?: string;
  onClose: () => void;
}

/** Previews what is shared, with the public link of the product's volatilities. */
export function VolatilityShareDialog({ onClose, ...content }: VolatilityShareDialogProps) {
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
