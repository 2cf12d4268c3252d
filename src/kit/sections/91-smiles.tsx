/*
 * Shows volatility smiles in two ways, as cards and as a chart with clickable prices, from data
 * computed at load. Cards uses month records whose curves are JSON text, read once and turned into
 * a small and a large set of charts. StillMonth uses a hand-built market snapshot turned into an
 * option chain, with the same month record as yesterday's data. Both keep the last click in local
 * state and print it below, and neither changes its data.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { useState } from 'react';
import { MemoryRouter } from 'react-router';
import { RouterProvider } from '@/renderer/ground/navigation/navigation';
import { readVolatilityData } from '@/renderer/shared/market-parts/smile/read-expiry-data';
import { createVolatilityCharts } from '@/renderer/shared/market-parts/smile/smile-charts';
import { VolatilityChartCard } from '@/renderer/shared/market-parts/smile-card/VolatilityChartCard';
import { buildOptionChainModelFromSnapshot } from '@/renderer/shared/option-chain-parts/model/build-model';
import { InteractiveOptionChainChart } from '@/renderer/shared/option-chain-parts/smile/InteractiveOptionChainChart';
import { CtpTradingContext } from '@/renderer/shared/trading/provider/trading-context';
import { createTradingCore } from '@/renderer/shared/trading/provider/trading-core';
import type { LiveMarketDto } from '@/shared-core/quotes/market-dto';
import { Sample } from '../Sample';

const STRIKES = Array.from({ length: 25 }, (_, index) => 2800 + index * 50);
/**
 * A parabola around the forward, written as JSON pairs of strike and volatility. Each 330 points
 * of distance enter as a square: with lowest 14.6 and forward 3380, strike 3050 gets 15.6.
 */
const smile = (lowest: number, forward: number) =>
  JSON.stringify(
    STRIKES.map((strike) => [strike, Number((lowest + ((strike - forward) / 330) ** 2).toFixed(2))]),
  );
/**
 * A bell curve around the given strike that falls to about 37% at a distance of 180: with most
 * 9000 and centre 3630, strike 3450 gets 3311. A negative most turns the bell into a trough.
 */
const lotsAt = (at: number, most: number, strike: number) =>
  Math.round(most * Math.exp(-(((at - strike) / 180) ** 2)));
/**
 * Unlike smile, this writes an object keyed by strike, not a list of pairs.
 */
const lots = (most: number, strike: number) =>
  JSON.stringify(Object.fromEntries(STRIKES.map((at) => [at, lotsAt(at, most, strike)])));

/**
 * Bids and asks lie on either side of the 14.6 curve, the puts a little wider than the calls. Call
 * lots peak above the forward and put lots below it; yesterday's curve sits around a forward 30
 * lower.
 */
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
/**
 * Cards pairs these with CARDS by index, so both sets must list the months in the same order.
 */
const LARGE = createVolatilityCharts(DATA);

const client = new QueryClient({ defaultOptions: { queries: { enabled: false } } });
const nowhere = new URLSearchParams();

function Cards() {
  const [last, setLast] = useState('--');
  // Takes the place of real navigation: following a link only writes its target into the line
  // below the cards.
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

const option = (strike: number, right: 'C' | 'P') => {
  const iv = 14.6 + ((strike - 3380) / 330) ** 2;
  // Intrinsic value at 3380 plus a flat 40. A call at 3300 is worth 80 + 40 = 120, quoted 119 to
  // 121; the put there is worth 40.
  const worth = Math.max(right === 'C' ? 3380 - strike : strike - 3380, 0) + 40;
  return {
    cc: `m2605-${right}-${strike}`,
    b: worth - 1,
    a: worth + 1,
    l: worth,
    o: right === 'C' ? lotsAt(strike, 9400, 3630) : lotsAt(strike, 6700, 3130),
    v: 200,
    iv,
    iv_bid: iv - 0.4,
    iv_ask: iv + 0.4,
    de: right === 'C' ? 0.5 : -0.5,
  };
};
/**
 * Holds only a few fields, so the cast goes through unknown and the compiler does not check the
 * shape. The key M2605 repeats the s of the underlying, and exp the activeExpiration asked for
 * below.
 */
const snapshot = {
  context: {
    i: {
      i: [{ s: 'M2605', cc: 'm2605', l: 3380, a: 3381, b: 3380, p: 3350 }],
      c: {
        M2605: {
          exp: '202605',
          s: Object.fromEntries(STRIKES.map((at) => [at, { c: option(at, 'C'), p: option(at, 'P') }])),
        },
      },
    },
  },
} as unknown as LiveMarketDto;
const chain = buildOptionChainModelFromSnapshot({
  activeExpiration: '202605',
  expirationOptions: [],
  snapshot,
});
/** Nothing in it ever changes. */
const stillSource = { getSnapshot: () => chain, subscribe: () => () => {} };
const steps = {
  optionPricePrecision: 1,
  optionMinimumPriceMove: 0.5,
  underlyingPricePrecision: 0,
  underlyingMinimumPriceMove: 1,
};
const core = createTradingCore();

function StillMonth() {
  // The picked legs below stay empty, so a click changes the printed text but selects nothing.
  const [last, setLast] = useState('--');
  return (
    <CtpTradingContext value={core}>
      <div className="h-80 w-[640px]">
        <InteractiveOptionChainChart
          source={stillSource}
          expiration="202605"
          yesterday={DATA[202605] ?? null}
          steps={steps}
          picked={{ optionLegs: [], underlyingLegs: [] }}
          onToggleOptionLeg={({ columnKey, quote }) => setLast(`${columnKey} ${quote.contract_code}`)}
          onToggleUnderlyingLeg={({ columnKey }) => setLast(`${columnKey} m2605`)}
        />
      </div>
      <p>点击：{last}</p>
    </CtpTradingContext>
  );
}

export const section = {
  title: 'Smiles',
  Content: () => (
    <>
      <Sample label="A month as a card, linked and with its large view">
        <MemoryRouter>
          <QueryClientProvider client={client}>
            <Cards />
          </QueryClientProvider>
        </MemoryRouter>
      </Sample>
      <Sample label="A month whose prices are buttons, from a snapshot">
        <StillMonth />
      </Sample>
    </>
  ),
};
