/*
 * Shows the header of a product with its month selector, the option metrics in several sizes, and
 * the implied volatility. Content holds the chosen month, and the header's two callbacks both
 * write to it, so a choice comes back as currentExpiration. MONTHS feeds the profile as well as
 * the selector options, which keeps the two in agreement.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { useState } from 'react';
import { ImpliedVolatilityDisplay } from '@/renderer/shared/market-parts/option-metrics/ImpliedVolatilityDisplay';
import { OptionMetricsPanel } from '@/renderer/shared/market-parts/option-metrics/OptionMetricsPanel';
import { ExpirationSelector } from '@/renderer/shared/market-parts/symbol-header/ExpirationSelector';
import { buildExpirationSelectorOptions } from '@/renderer/shared/market-parts/symbol-header/expiration-selector-options';
import { SymbolHeader } from '@/renderer/shared/market-parts/symbol-header/SymbolHeader';
import { normalizeProductProfile, type ProductProfile } from '@/shared-core/products/product-profile';
import { Sample } from '../Sample';

const METRICS = {
  iv: 18.256,
  iv_1d_pre: 18,
  rv: 14.2,
  skew: -3.45,
  ivPercentile: 37.6,
  skewPercentile: 72,
  isReadyFit: true,
};
/**
 * The month is padded to two digits, so index 0 gives 202701 with the expiry date 20270115.
 */
const MONTHS = Array.from({ length: 12 }, (_, month) => {
  const exp = `2027${String(month + 1).padStart(2, '0')}`;
  return { exp, expDate: `${exp}15` };
});
/**
 * The cast only satisfies the compiler; nothing here checks the result at run time. The front
 * month must be one of MONTHS.
 */
const PROFILE = normalizeProductProfile({
  symbol: 'OPT_DCE_M',
  product_und: 'M',
  product_alias: '豆粕',
  sector: 'agri',
  exps: MONTHS,
  front_exp: '202705',
  precision_und: 0,
  minMove_und: 1,
}) as ProductProfile;

/** Nothing is fetched here. */
const queries = new QueryClient({ defaultOptions: { queries: { enabled: false } } });

function Content() {
  const [month, setMonth] = useState('202705');
  // All twelve months are passed in, but only the first nine, 202701 to 202709, count as
  // selectable. The month chosen at the start, 202705, is among them.
  const options = buildExpirationSelectorOptions({
    expirations: MONTHS,
    frontMonthExp: '202705',
    remaining: 'short',
    selectableValues: MONTHS.slice(0, 9).map(({ exp }) => exp),
  });
  return (
    <QueryClientProvider client={queries}>
      <Sample label="Symbol header" className="block w-[560px]">
        <SymbolHeader
          price={3381}
          percentageChange={0.87}
          activeProfile={PROFILE}
          currentExpiration={month}
          expirationOptions={options}
          updateActiveProductExp={(_, expiration) => setMonth(expiration)}
          updateActiveExpiration={setMonth}
          trailingContent={<OptionMetricsPanel metrics={METRICS} size="sm" />}
        />
      </Sample>
      <Sample label="Option metrics">
        <OptionMetricsPanel metrics={METRICS} />
        <OptionMetricsPanel metrics={{ iv: 0, iv_1d_pre: 17, ivPercentile: 0 }} />
        <OptionMetricsPanel metrics={METRICS} size="sm" />
      </Sample>
      <Sample label="Implied volatility, and a product without months">
        <ImpliedVolatilityDisplay iv={18.25} iv_1d_pre={17.85} />
        <ImpliedVolatilityDisplay iv={18.25} iv_1d_pre={18.85} compact />
        <ExpirationSelector value="" options={[]} onValueChange={setMonth} onRefresh={() => {}} />
      </Sample>
    </QueryClientProvider>
  );
}

export const section = { title: 'Header of a month', Content };
