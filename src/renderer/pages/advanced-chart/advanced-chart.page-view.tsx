import { useState } from 'react';
import { findProductProfile } from '@/shared-core/products/product-profile';
import { useNavigation, useSearchParams } from '../../ground/navigation/navigation';
import { getCodeValidationResult, parseRouteCode } from '../../ground/records/code-format';
import { getChartResolution } from '../../shared/candles/settings/chart-periods';
import { useProductRuntime } from '../../shared/products/product-runtime';
import { OpenSelectedMonth } from '../../shared/route-code/OpenSelectedMonth';
import { ProductPage } from '../../shared/route-code/ProductPage';
import page from './advanced-chart.page';
import { PAGE_CHART } from './chart/chart-settings';
import { findFreq, freqOfResolution } from './chart/resolutions';
import { AdvancedChart } from './view/AdvancedChart';
import { chartStorage } from './view/chart-storage';
import { useDatafeed } from './view/use-datafeed';
import { useStoredResolution } from './view/use-stored-resolution';

export default function AdvancedChartPage() {
  return (
    <main className="h-full">
      <ProductPage page={page}>
        {({ currentCode }) =>
          currentCode ? (
            <RouteChart code={currentCode} />
          ) : (
            <OpenSelectedMonth path={page.path} text="加载高级图表" />
          )
        }
      </ProductPage>
    </main>
  );
}

function RouteChart({ code }: { code: string }) {
  const { profiles } = useProductRuntime();
  const { push } = useNavigation();
  // Another one with every navigation, which ends what was picked in the chart.
  const query = useSearchParams();
  const [pick, setPick] = useState<{ symbol: string; on: URLSearchParams }>();
  const [resolution, storeResolution] = useStoredResolution();
  const symbol = pick?.on === query ? pick.symbol : code;
  const feed = useDatafeed(symbol, true);

  /** Funds, and futures without options, have no address: there the chart alone changes. */
  const show = (next: string) => {
    const parts = parseRouteCode(next, page.code);
    const profile = findProductProfile(profiles, parts.productCode);
    const check = getCodeValidationResult({
      code: next,
      ...parts,
      activeProfile: profile,
      format: page.code,
    });
    const text = query.toString();
    if (check.type === 'VALID') push(`${page.path}/${encodeURIComponent(next)}${text && `?${text}`}`);
    else setPick({ symbol: next, on: query });
  };

  return (
    <AdvancedChart
      ownerId={PAGE_CHART}
      {...feed}
      adapter={chartStorage}
      symbol={symbol}
      freq={freqOfResolution(resolution)}
      hasGrid
      onSymbolChange={show}
      onFreqChange={(freq) => storeResolution(getChartResolution(freq))}
      onOpenLayout={(saved, savedResolution) => {
        if (findFreq(savedResolution)) storeResolution(savedResolution);
        if (saved !== null) show(saved);
      }}
    />
  );
}
