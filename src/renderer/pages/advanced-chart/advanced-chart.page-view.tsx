import { useState } from 'react';
import { findProductProfile } from '@/shared-core/products/product-profile';
import { useNavigation, usePathname, useSearchParams } from '../../ground/navigation/navigation';
import { pathSegmentAfterPrefix } from '../../ground/navigation/watchlist-paths';
import { getCodeValidationResult, parseRouteCode } from '../../ground/records/code-format';
import { getChartResolution } from '../../shared/candles/settings/chart-periods';
import { useProductRuntime } from '../../shared/products/product-runtime';
import { CodeValidationWrapper } from '../../shared/route-code/CodeValidationWrapper';
import { OpenSelectedMonth } from '../../shared/route-code/OpenSelectedMonth';
import { useCodeValidation } from '../../shared/route-code/use-code-validation';
import page from './advanced-chart.page';
import { PAGE_CHART } from './chart/chart-settings';
import { findFreq, freqOfResolution } from './chart/resolutions';
import { AdvancedChart } from './view/AdvancedChart';
import { chartStorage } from './view/chart-storage';
import { useDatafeed } from './view/use-datafeed';
import { useStoredResolution } from './view/use-stored-resolution';

export default function AdvancedChartPage() {
  const code = pathSegmentAfterPrefix(usePathname(), page.path) ?? undefined;
  const { activeProfile, ...route } = useCodeValidation(code, { format: page.code, basePath: page.path });
  return (
    <main className="h-full">
      <CodeValidationWrapper
        {...route}
        code={code}
        isInitialized={route.isProductsReady}
        activeProfile={activeProfile}
        onRetryCatalog={route.retryCatalog}
        onReturnToDefault={route.redirectToDefault}
        onUseCurrentMonth={route.useCurrentMonth}
      >
        {code ? <RouteChart code={code} /> : <OpenSelectedMonth path={page.path} text="加载高级图表" />}
      </CodeValidationWrapper>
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
