import { createRoot } from 'react-dom/client';
import '@/ui/theme.css';
import { InteractiveOptionChainChart } from '@/renderer/shared/option-chain-parts/smile/InteractiveOptionChainChart';
import { CtpTradingContext } from '@/renderer/shared/trading/provider/trading-context';
import { createTradingCore } from '@/renderer/shared/trading/provider/trading-core';
import { TooltipProvider } from '@/ui/Tooltip';
import { chain, model, move } from '../../chain/page/busy-chain';

/** The chart pauses for so long after each picture. */
const PAUSE_MS = 260;
const STEPS = {
  optionPricePrecision: 1,
  optionMinimumPriceMove: 0.5,
  underlyingPricePrecision: 0,
  underlyingMinimumPriceMove: 1,
};

let round = 0;

const changes = {
  /** Prices and volumes: nothing of them is drawn. */
  prices: () => move(20, false),
  /** As they come with trades. */
  interest: () => move(20),
  volatilities: () => {
    round++;
    const greeks = model.staticRows.flatMap(({ strike }, index) => {
      const iv = 18 + ((strike - 4200) / 1000) ** 2 + ((round + index) % 7) / 20;
      const entry = { iv, iv_bid: iv - 0.3, iv_ask: iv + 0.3 };
      return [`C:${strike}`, `P:${strike}`].map((key) => [key, entry] as const);
    });
    chain.takeGreeks({ optiongreeks: Object.fromEntries(greeks) });
  },
};
export type SmileChange = keyof typeof changes;

const bench = {
  async run(change: SmileChange, times: number) {
    for (let step = 0; step < times; step++) {
      changes[change]();
      await new Promise((resolve) => setTimeout(resolve, PAUSE_MS));
    }
  },
};
export type SmileBench = typeof bench;
Object.assign(window, { bench });

changes.volatilities();
createRoot(document.getElementById('root')!).render(
  <CtpTradingContext value={createTradingCore()}>
    <TooltipProvider>
      <InteractiveOptionChainChart
        source={chain}
        expiration="202609"
        yesterday={null}
        steps={STEPS}
        picked={{ optionLegs: [], underlyingLegs: [] }}
        onToggleOptionLeg={() => {}}
        onToggleUnderlyingLeg={() => {}}
      />
    </TooltipProvider>
  </CtpTradingContext>,
);
