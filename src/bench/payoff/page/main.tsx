import { createRoot } from 'react-dom/client';
import '@/ui/theme.css';
import { OptionStrategyAnalysisView } from '@/renderer/shared/payoff/analysis/OptionStrategyAnalysisView';
import type { StrategySession } from '@/renderer/shared/payoff/sessions/session-types';
import { useOrderTicketStrategySession } from '@/renderer/shared/payoff/sessions/use-order-ticket-strategy-session';
import type { OptionLeg } from '@/strategy-core/legs/leg-types';
import type { SessionProfile } from '@/strategy-core/session/session-types';
import { nextFrame } from '../../frames';
import { createMarketData } from '../../strategy/market-data';

const marketText = JSON.stringify(createMarketData());
const [[symbol, { exp }]] = Object.entries<{ exp: string }>(JSON.parse(marketText).context.i.c) as [
  [string, { exp: string }],
];
const month = `20${symbol.slice(2)}`;
const profile: SessionProfile = {
  productUnd: 'CU',
  productOpt: 'CU',
  productAlias: '沪铜',
  availableExpirations: [{ exp: month, expDate: `20${exp}` }],
};
const leg = (
  orderSide: OptionLeg['orderSide'],
  strike: number,
  optionType: OptionLeg['optionType'],
): OptionLeg => ({
  id: `${optionType}${strike}`,
  symbol: '',
  strike,
  optionType,
  expiration: month,
  orderSide,
  quantity: 1,
});
const legs = [leg('buy', 94, 'P'), leg('sell', 97, 'P'), leg('sell', 103, 'C'), leg('buy', 106, 'C')];

let session: StrategySession;
let market = JSON.parse(marketText);
let epoch = 1;

function Bench() {
  session = useOrderTicketStrategySession({
    scope: 'local',
    includeFullSeries: false,
    optionLegs: legs,
    activeProfile: profile,
    activeExpiration: month,
    marketDataDto: market,
    marketDataEpoch: epoch,
  });
  return (
    <div className="h-screen w-screen p-4">
      <OptionStrategyAnalysisView
        activeExpiration={month}
        activeProfile={profile}
        marketDataDto={market}
        session={session}
      />
    </div>
  );
}

const root = createRoot(document.getElementById('root')!);
const draw = () => root.render(<Bench />);
draw();

const STEPS = {
  date: (round: number) => session.actions.setView({ timelineIndex: round % 20 }),
  range: (round: number) => {
    const { range } = session.state.view;
    if (range) session.actions.setView({ range: { ...range, currentValue: 0.05 + 0.005 * (round % 20) } });
  },
  volatility: (round: number) => session.actions.setIvMultiplier(0.8 + 0.02 * (round % 20)),
  strike: (round: number) => {
    const item = session.helpers.getCurrentStrategy()?.options.at(-1);
    const desiredStrike = 104 + (round % 20);
    if (item) session.actions.runMutation({ type: 'update-option-strike', item, desiredStrike });
  },
  refresh: (round: number) => {
    market = JSON.parse(marketText);
    market.context.i.i[0].l += Math.sin(round);
    epoch++;
    draw();
  },
};

export type Step = keyof typeof STEPS;

const bench = {
  /** The times between the frames. */
  async run(step: Step, times: number): Promise<number[]> {
    const taken: number[] = [];
    let last = await nextFrame();
    for (let round = 0; round < times; round++) {
      STEPS[step](round);
      const now = await nextFrame();
      taken.push(now - last);
      last = now;
    }
    return taken;
  },
};
export type PayoffBench = typeof bench;
Object.assign(globalThis, { bench });
