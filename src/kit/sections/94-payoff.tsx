/*
 * Draws payoff charts and a full strategy analysis on an invented market of two months. The clock
 * is frozen first, then the months become a context for the strategy templates and, separately,
 * market data for the analysis. Charts and Cards build their strategies through build and pass
 * them to StrategyChart with different outputs and sizes. Analysis starts from explicit legs
 * instead and gets its session from a hook, which it hands to the view with the same profile and
 * market.
 */
import { useMemo } from 'react';
import { OptionStrategyAnalysisView } from '@/renderer/shared/payoff/analysis/OptionStrategyAnalysisView';
import { StrategyChart } from '@/renderer/shared/payoff/chart/StrategyChart';
import { useOrderTicketStrategySession } from '@/renderer/shared/payoff/sessions/use-order-ticket-strategy-session';
import { StrategyDefinition } from '@/strategy-core/definitions/catalog';
import type { OptionLeg, OrderSide } from '@/strategy-core/legs/leg-types';
import type { SessionProfile } from '@/strategy-core/session/session-types';
import { OutputType } from '@/strategy-core/strategy/output-type';
import type { Strategy } from '@/strategy-core/strategy/strategy';
import { createContext, createMarketData, freezeClock, type MonthOptions } from '@/strategy-core/test-market';
import { Sample } from '../Sample';

// The engine's market stands on the day that its quotes were made for.
freezeClock();

/**
 * From 2400 to 4400 in steps of 50, shared by both months.
 */
const STRIKES = Array.from({ length: 41 }, (_, index) => 2400 + 50 * index);
const NEAR: MonthOptions = { symbol: 'M2507', exp: '250625', last: 3348, strikes: STRIKES, volatility: 0.18 };
const FAR: MonthOptions = { symbol: 'M2509', exp: '250808', last: 3391, strikes: STRIKES, volatility: 0.2 };
/**
 * Holds both months, although build names only the near one.
 */
const context = createContext([NEAR, FAR]);

/**
 * The definition must have a template; without one this throws. The extra arguments that map
 * passes in Cards are ignored.
 */
const build = (definition: StrategyDefinition): Strategy =>
  definition.template!.create(NEAR.symbol, context, { defaultDte: 30 });

/**
 * Label, definition, days to expiry and output. The order counts: Charts picks out single entries
 * by index.
 */
const CHARTS = [
  ['Iron condor with the chances', StrategyDefinition.ironCondor, 15, OutputType.ProfitLoss],
  ['Calendar', StrategyDefinition.calendarCallSpread, 12, OutputType.ProfitLoss],
  ['Delta of a straddle', StrategyDefinition.straddle, 20, OutputType.Delta],
  ['Percent of a long call', StrategyDefinition.longCall, 20, OutputType.PercentProfitLoss],
] as const;

function Charts() {
  // Built once per mount and in the order of CHARTS, so strategies[index] belongs to the same row.
  // Entry 1, the calendar, also serves as the previous strategy, shown on the first chart only.
  const strategies = useMemo(() => CHARTS.map(([, definition]) => build(definition)), []);
  return (
    <div className="grid grid-cols-2 gap-4">
      {CHARTS.map(([label, , dte, outputType], index) => (
        <Sample key={label} label={label}>
          <div className="h-64 w-full">
            <StrategyChart
              strategy={strategies[index]!}
              dte={dte}
              outputType={outputType}
              range={0.12}
              count={3}
              showLegend
              showDistribution={index === 0}
              previous={strategies[1]}
              showPrevious={index === 0}
              target={index === 3 ? 3500 : undefined}
              containerWidth={460}
              containerHeight={256}
            />
          </div>
        </Sample>
      ))}
    </div>
  );
}

function Cards() {
  // The first two charts are laid out for 400 by 150 but stand in boxes of about 320 by 144
  // pixels. The small one below has a box that matches its 224 by 96.
  const strategies = useMemo(
    () => [StrategyDefinition.longCall, StrategyDefinition.ironCondor].map(build),
    [],
  );
  return (
    <div className="flex flex-wrap gap-4">
      {strategies.map((strategy, index) => (
        <div key={strategy.definition.name} className="h-36 w-80 rounded border">
          <StrategyChart
            strategy={strategy}
            dte={0}
            outputType={OutputType.ProfitLoss}
            range={0.08}
            target={index === 0 ? 3400 : [3300, 3400]}
            containerWidth={400}
            containerHeight={150}
          />
        </div>
      ))}
      <div className="h-24 w-56 rounded border">
        <StrategyChart
          strategy={strategies[1]!}
          dte={0}
          outputType={OutputType.ProfitLoss}
          range={0.08}
          small
          containerWidth={224}
          containerHeight={96}
        />
      </div>
    </div>
  );
}

/**
 * The dates must agree with the months above: 20250625 here is 250625 in NEAR, and 20250808 is
 * 250808 in FAR.
 */
const PROFILE: SessionProfile = {
  productOpt: 'M',
  productUnd: 'M',
  productAlias: '豆粕',
  availableExpirations: [
    { exp: '202507', expDate: '20250625' },
    { exp: '202509', expDate: '20250808' },
  ],
};
const MARKET = createMarketData([NEAR, FAR]);
/**
 * The id is made of type and strike, so two legs with the same pair would clash.
 */
const leg = (orderSide: OrderSide, strike: number, optionType: 'C' | 'P', price: number): OptionLeg => ({
  id: `${optionType}${strike}`,
  symbol: '',
  strike,
  optionType,
  expiration: '202507',
  orderSide,
  quantity: 2,
  price,
});
/**
 * An iron condor that takes in 28 + 34 - 10.5 - 14.5 = 37 per unit. With wings 100 wide it can
 * lose 63 at most, and it breaks even at expiry at 3213 and 3487.
 */
const LEGS = [
  leg('buy', 3150, 'P', 10.5),
  leg('sell', 3250, 'P', 28),
  leg('sell', 3450, 'C', 34),
  leg('buy', 3550, 'C', 14.5),
];

/** As in an order's ticket and, wider, on a page. */
function Analysis({ className }: { className: string }) {
  // Each Analysis calls the hook for itself. The expiration must be that of the legs and be listed
  // in the profile.
  const session = useOrderTicketStrategySession({
    optionLegs: LEGS,
    activeProfile: PROFILE,
    activeExpiration: '202507',
    marketDataDto: MARKET,
    scope: 'local',
  });
  return (
    <div className={className}>
      <OptionStrategyAnalysisView
        activeExpiration="202507"
        activeProfile={PROFILE}
        marketDataDto={MARKET}
        session={session}
      />
    </div>
  );
}

/**
 * The same analysis stands here twice, once at a fixed width and once growing with the row, to
 * show both layouts.
 */
function Content() {
  return (
    <>
      <Sample label="Analysis, in the width of a ticket and of a page" className="items-start">
        <Analysis className="h-96 w-110 rounded border p-3" />
        <Analysis className="h-96 min-w-110 flex-1 rounded border p-3" />
      </Sample>
      <Charts />
      <Sample label="On cards, laid out for another size; small">
        <Cards />
      </Sample>
    </>
  );
}

export const section = { title: 'Payoff', Content };
