import type { ReactNode } from 'react';
import type { StrategyMetrics } from '@/strategy-core/display/strategy-metrics';
import type { PriceFormatDto } from '@/strategy-core/format/price-format';
import type { OutputType } from '@/strategy-core/strategy/output-type';
import type { FormattedTable } from '@/strategy-core/table/profit-table';
import {
  ShareCard,
  ShareCardFooter,
  ShareCardHeader,
  ShareCardInviteCopy,
  ShareCardTitle,
} from '../../../shared/market-parts/share/ShareCard';
import type { ShareSnapshot } from '../session/share-snapshot';
import { ShareLegsTable } from './ShareLegsTable';
import { ShareMetrics } from './ShareMetrics';
import { ShareProfitTable } from './ShareProfitTable';

export const STRATEGY_SHARE_CHART_HEIGHT = 200;

export interface StrategyShareCardProps extends ShareSnapshot {
  metrics: Partial<StrategyMetrics>;
  table: FormattedTable | undefined;
  outputType: OutputType;
  priceFormat: PriceFormatDto;
  optionDecimals: number;
  /** In place of the table. */
  chart?: ReactNode;
}

const BRAND = 'Quorvane';

/** A strategy at a glance, as a picture to send. */
export function StrategyShareCard({
  url,
  name,
  legs,
  metrics,
  table,
  chart,
  ...formats
}: StrategyShareCardProps) {
  const title = name || '当前策略';
  return (
    <ShareCard aria-label={`${BRAND} 策略分享：${title}`}>
      <ShareCardHeader brandName={BRAND} />
      <ShareCardTitle variant="compact" title={title}>
        {title}
      </ShareCardTitle>
      <ShareMetrics metrics={metrics} />
      <ShareLegsTable legs={legs} />
      {chart ? (
        <section
          aria-label="盈亏曲线"
          className="pointer-events-none -mx-4"
          style={{ height: STRATEGY_SHARE_CHART_HEIGHT }}
        >
          {chart}
        </section>
      ) : (
        table && <ShareProfitTable {...formats} table={table} />
      )}
      <ShareCardFooter qrValue={url} qrTitle={`扫码打开策略：${url}`}>
        <ShareCardInviteCopy />
      </ShareCardFooter>
    </ShareCard>
  );
}
