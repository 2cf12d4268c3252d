import { useMemo } from 'react';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import { cn } from '@/ui/cn';
import type { OptionMetrics } from '../option-metrics/option-metrics';
import {
  SHARE_CARD_GLASS,
  ShareCard,
  ShareCardFooter,
  ShareCardHeader,
  ShareCardInviteCopy,
} from '../share/ShareCard';
import type { VolatilityChart } from '../smile/smile-charts';
import { ShareOptionContextHeader } from './ShareOptionContextHeader';
import { ShareSmileDrawing } from './ShareSmileDrawing';
import { buildVolatilityShareGeometry } from './share-geometry';

export interface VolatilityShareCardProps {
  url: string;
  title: string;
  chart: VolatilityChart;
  productUnd: string;
  /** Of the underlying: as many as its tick has. */
  priceDecimals?: number;
  /** A picture of the chart; without it the smile is drawn here. */
  chartImageUrl?: string;
  metrics?: OptionMetrics;
}

const BRAND = 'Quorvane';

function DrawnSmile({ chart }: { chart: VolatilityChart }) {
  const geometry = useMemo(() => buildVolatilityShareGeometry(chart), [chart]);
  if (!geometry) return <p className="py-16 text-center text-xs text-muted-foreground">暂无曲线数据</p>;
  return <ShareSmileDrawing geometry={geometry} />;
}

/** One month's smile as a picture to send. */
export function VolatilityShareCard({ url, title, chart, productUnd, ...props }: VolatilityShareCardProps) {
  return (
    <ShareCard aria-label={`${BRAND} 波动率分享：${title}`}>
      <ShareCardHeader brandName={BRAND} />
      <ShareOptionContextHeader
        eyebrow="波动率曲线"
        productName={title.split(' - ', 1)[0] || title}
        contractCode={productUnd + formatYYMM(chart.currentExpiry)}
        daysToExpiry={chart.daysToExpiry}
        underlyingPrice={chart.underlying}
        priceDecimals={props.priceDecimals}
        underlyingChangePercent={chart.underlyingRatio}
        metrics={props.metrics}
        ivFallback={chart.atmvol_tday}
        ivPrevFallback={chart.atmvol_yday}
      />
      <section aria-label="波动率曲线" className={cn(SHARE_CARD_GLASS, 'rounded-md p-1')}>
        {props.chartImageUrl ? (
          <img src={props.chartImageUrl} alt="波动率曲线" className="w-full" draggable={false} />
        ) : (
          <DrawnSmile chart={chart} />
        )}
      </section>
      <ShareCardFooter qrValue={url} qrTitle={`扫码打开波动率：${url}`}>
        <ShareCardInviteCopy />
      </ShareCardFooter>
    </ShareCard>
  );
}
