import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { useState } from 'react';
import { MemoryRouter } from 'react-router';
import { RouterProvider } from '@/renderer/ground/navigation/navigation';
import { readVolatilityData } from '@/renderer/shared/market-parts/smile/read-expiry-data';
import { createVolatilityCharts } from '@/renderer/shared/market-parts/smile/smile-charts';
import { VolatilityChartCard } from '@/renderer/shared/market-parts/smile-card/VolatilityChartCard';
import { Sample } from '../Sample';

const STRIKES = Array.from({ length: 25 }, (_, index) => 2800 + index * 50);
const smile = (lowest: number, forward: number) =>
  JSON.stringify(
    STRIKES.map((strike) => [strike, Number((lowest + ((strike - forward) / 330) ** 2).toFixed(2))]),
  );
const lots = (most: number, strike: number) =>
  JSON.stringify(
    Object.fromEntries(STRIKES.map((at) => [at, Math.round(most * Math.exp(-(((at - strike) / 180) ** 2)))])),
  );

const month = (expiry: string, days: number, forward: number, isReady = true) => ({
  display_strike: '[2800,4000]',
  theovol_tday: smile(14.6, forward),
  theovol_yday: smile(14.2, forward - 30),
  mktvol_tday_call_bid: smile(14.4, forward),
  mktvol_tday_call_ask: smile(14.8, forward),
  mktvol_tday_put_bid: smile(14.3, forward),
  mktvol_tday_put_ask: smile(14.9, forward),
  strike_poi_c: lots(9000, forward + 250),
  strike_poi_p: lots(7000, forward - 250),
  strike_oid_c: lots(1200, forward + 200),
  strike_oid_p: lots(-600, forward - 200),
  forward_td: forward,
  forward_yd: forward - 30,
  atmvol_tday: 14.62,
  atmvol_yday: 14.2,
  is_ready_fit: isReady ? '1' : '0',
  days_to_expiry: days,
  expiry,
});

const DATA = readVolatilityData({
  202605: month('202605', 32, 3380),
  202609: month('202609', 141, 3420, false),
});
const CARDS = createVolatilityCharts(DATA, { chartType: 'simple', activeExpiration: '202605' });
const LARGE = createVolatilityCharts(DATA);

const client = new QueryClient({ defaultOptions: { queries: { enabled: false } } });
const nowhere = new URLSearchParams();

function Cards() {
  const [last, setLast] = useState('--');
  const navigation = { push: setLast, replace: setLast, back: () => {} };
  return (
    <RouterProvider navigation={navigation} pathname="/" searchParams={nowhere}>
      <div className="grid grid-cols-3 gap-3">
        {CARDS.map((chart, index) => (
          <VolatilityChartCard
            key={chart.currentExpiry}
            expandable
            chart={chart}
            fullChart={LARGE[index]}
            isActive={index === 0}
            productOpt="M"
            productUnd="M"
            productHref={index === 0 ? '/chart/light/M2605' : undefined}
            expandedTitle="豆粕 - 波动率曲线"
            className="h-64"
            onOptionSelect={({ right, strike }) => setLast(right + strike)}
          />
        ))}
        <p>点击：{last}</p>
      </div>
    </RouterProvider>
  );
}

export const section = {
  title: 'Smiles',
  Content: () => (
    <Sample label="A month as a card, linked and with its large view">
      <MemoryRouter>
        <QueryClientProvider client={client}>
          <Cards />
        </QueryClientProvider>
      </MemoryRouter>
    </Sample>
  ),
};
