import { formatYYMM } from '@/shared-core/instruments/expiry';
import { cn } from '@/ui/cn';
import type { OptionMetrics } from '../../../shared/market-parts/option-metrics/option-metrics';
import {
  SHARE_CARD_GLASS,
  ShareCard,
  ShareCardFooter,
  ShareCardHeader,
} from '../../../shared/market-parts/share/ShareCard';
import { ShareOptionContextHeader } from '../../../shared/market-parts/smile-share/ShareOptionContextHeader';
import type { LightChartSymbol } from '../page-contract';
import type { PriceSeries } from '../store/chart-store';
import { type buildChartShareViewMeta, resolveDaysToExpiry } from './share-view';

interface Props {
  url: string;
  symbol: LightChartSymbol;
  price: PriceSeries;
  metrics: OptionMetrics;
  chartImageUrl: string | undefined;
  view: ReturnType<typeof buildChartShareViewMeta>;
}

const BRAND = 'Quorvane';

/** The chart of a month as a picture to send. */
export function LightChartShareCard({ url, symbol, price, metrics, chartImageUrl, view }: Props) {
  const { profile, expiry } = symbol;
  const title = profile.productAlias || profile.productUnd;
  const contractCode = profile.productUnd + formatYYMM(expiry);
  return (
    <ShareCard aria-label={`${BRAND} 行情分享：${title} ${contractCode}`}>
      <ShareCardHeader brandName={BRAND} />
      <ShareOptionContextHeader
        eyebrow="行情图表"
        productName={title}
        contractCode={contractCode}
        daysToExpiry={resolveDaysToExpiry(expiry, profile.availableExpirations)}
        underlyingPrice={price.currentPrice}
        priceDecimals={profile.underlyingPricePrecision}
        underlyingChangePercent={
          price.currentPrice === null ? undefined : (price.percentageChange ?? undefined)
        }
        metrics={metrics}
      />
      <section aria-label="当前视图" className="flex items-center gap-3 text-xs">
        <b className="shrink-0">{view.modeLabel}模式</b>
        <ul className="flex flex-1 flex-wrap justify-center gap-x-3 gap-y-1">
          {view.colorKey.map(({ key, label, color }) => (
            <li key={key} className="flex items-center gap-1">
              <span aria-hidden="true" className="relative h-0.5 w-4" style={{ background: color }}>
                <span
                  className="absolute top-1/2 left-1/2 size-1.5 -translate-1/2 rounded-full border bg-card"
                  style={{ borderColor: color }}
                />
              </span>
              {label}
            </li>
          ))}
        </ul>
      </section>
      <section aria-label="行情图表" className={cn(SHARE_CARD_GLASS, 'overflow-hidden rounded-md')}>
        {chartImageUrl ? (
          <img src={chartImageUrl} alt="行情图表" className="w-full" draggable={false} />
        ) : (
          <p className="py-16 text-center text-xs text-muted-foreground">暂无图表预览</p>
        )}
      </section>
      <ShareCardFooter qrValue={url} qrTitle={`扫码打开行情：${url}`} />
    </ShareCard>
  );
}
