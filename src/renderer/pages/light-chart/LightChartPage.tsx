import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useMemo } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { useRealtimeContext } from '@/shared-realtime/realtime-context';
import { DesktopChartSection } from './chart/DesktopChartSection';
import { ChartHeader } from './controls/ChartHeader';
import { followFigures } from './data/follow-figures';
import { chartStore, type LightChartSymbol } from './page-contract';
import { LightChartShareButton } from './sharing/LightChartShareButton';
import { LightChartDesktopShell } from './shell/LightChartDesktopShell';

interface Props {
  profile: ProductProfile;
  /** YYYYMM */
  expiry: string;
}

/** One month of a product at a glance. */
export function LightChartPage({ profile, expiry }: Props) {
  const symbol = useMemo(
    (): LightChartSymbol => ({ profile, expiry, code: `${profile.productUnd}${expiry}` }),
    [profile, expiry],
  );
  const queries = useQueryClient();
  const realtime = useRealtimeContext();
  useEffect(() => followFigures(symbol, queries, realtime, chartStore.getState), [symbol, queries, realtime]);
  return (
    <LightChartDesktopShell
      symbol={symbol}
      header={<ChartHeader symbol={symbol} />}
      chart={
        <DesktopChartSection
          symbol={symbol}
          renderActions={(stage) => <LightChartShareButton symbol={symbol} stage={stage} />}
        />
      }
    />
  );
}
