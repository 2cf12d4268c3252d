/*
 * Runs a simulated market over a large board of contracts and measures how often each price is
 * rendered. A timer publishes random ticks to the market data bus, Price subscribes to its
 * contract and notes every render in a shared DrawingLog, and Totals polls that log. The trading
 * core and the log are created once per mount and must keep their identity, since the board
 * depends on both. The tabs switch between a running, a paused and a disconnected market.
 */
import { memo, useEffect, useState } from 'react';
import { PillTabs } from '@/components/navigation/PillTabs';
import type { MarketTick } from '@/ctp-trading/records/market-tick';
import { DEFAULT_TRADING_STATE } from '@/ctp-trading/state/trading-state';
import { CtpTradingContext } from '@/renderer/shared/trading/provider/trading-context';
import { createTradingCore } from '@/renderer/shared/trading/provider/trading-core';
import { LiveQuote } from '@/renderer/shared/trading/quotes/LiveQuote';
import type { MarketDataBus } from '@/renderer/shared/trading/quotes/market-data-bus';
import { useCtpMarketDataValue } from '@/renderer/shared/trading/quotes/quote-hooks';
import { Sample } from '../Sample';

const PRODUCTS = 'a ag au bu c cs eb eg fu hc i j jm l lh m p pg pp rb ru sp v y zn'.split(' ');
/**
 * Gives 2701 to 2712 for the first twelve entries and 2801 to 2808 for the other eight. With 25
 * products this makes 500 contracts.
 */
const MONTHS = Array.from({ length: 20 }, (_, index) => 2701 + (index % 12) + 100 * Math.floor(index / 12));
const INSTRUMENTS = PRODUCTS.flatMap((product) => MONTHS.map((month) => `${product}${month}`));

const STALE_AFTER_MS = 3000;
const MARKETS = [
  { key: 'open', label: 'Open' },
  { key: 'paused', label: 'Paused' },
  { key: 'disconnected', label: 'Disconnected' },
] as const;
type Market = (typeof MARKETS)[number]['key'];

const SESSION = { ...DEFAULT_TRADING_STATE, isLoggedIn: true, wsStatus: 'connected' } as const;

const NO_QUOTE = {
  openPrice: 0,
  preSettlementPrice: 0,
  preClose: 0,
  bidPrice1: 0,
  bidVolume1: 0,
  askPrice1: 0,
  askVolume1: 0,
  volume: 0,
  openInterest: 0,
};

/** Sends quotes of the contracts that `hasTraded` picks. */
function publishQuotes(bus: MarketDataBus, hasTraded: (index: number) => boolean): void {
  // The filter comes before the map, so hasTraded receives the position in the full INSTRUMENTS
  // list, which tradesNow needs to pick every tenth contract.
  const ticks = INSTRUMENTS.filter((_, index) => hasTraded(index)).map((instrumentId): MarketTick => {
    const before = bus.getLatest(instrumentId)?.lastPrice ?? 3000;
    // Moves the last price by a whole number from -3 to 3, starting at 3000 when the bus has no
    // quote yet. A step of 0 is possible, so a tick may repeat the old price.
    return { ...NO_QUOTE, instrumentId, lastPrice: before + Math.round(Math.random() * 6 - 3) };
  });
  // All ticks of a round go out in one batch, not one by one.
  bus.publishBatch(ticks);
}

/** Every tenth contract trades so seldom that its quote grows old in between. */
const tradesNow = (index: number) => Math.random() < (index % 10 === 9 ? 0.003 : 0.04);

/** Counts how often each price was drawn, and finds the drawings that nobody needed. */
class DrawingLog {
  /**
   * These counters are changed in place, so a reader that wants React to notice must copy them.
   */
  readonly totals = { drawn: 0, 'twice in a frame': 0, 'without another price': 0 };
  readonly #cells = new Map<string, { count: number; frame: unknown; price: unknown }>();

  note(instrumentId: string, price: unknown): number {
    // The same for everything that ends up in one frame.
    const frame = document.timeline.currentTime;
    // The previous entry has to be read before it is overwritten below, or each drawing would be
    // compared with itself.
    const last = this.#cells.get(instrumentId);
    const count = (last?.count ?? 0) + 1;
    this.#cells.set(instrumentId, { count, frame, price });
    this.totals.drawn += 1;
    if (last?.frame === frame) this.totals['twice in a frame'] += 1;
    if (last && last.price === price) this.totals['without another price'] += 1;
    return count;
  }
}

const lastPriceOf = (tick: MarketTick | undefined) => tick?.lastPrice;

function Price({ instrumentId, log }: { instrumentId: string; log: DrawingLog }) {
  const price = useCtpMarketDataValue(instrumentId, true, lastPriceOf);
  // Logging during render is what makes the count a count of renders. The number comes straight
  // from the log and not from state, so showing it causes no further render.
  const count = log.note(instrumentId, price);
  return (
    <>
      <span>{price}</span>
      <span className="w-6 text-right text-muted-foreground">{count}</span>
    </>
  );
}

/**
 * The log is the only prop and never changes, so memo keeps a tab change in Content from rendering
 * all rows again. Those renders would otherwise show up in the totals as drawings without another
 * price.
 */
const Board = memo(function Board({ log }: { log: DrawingLog }) {
  return (
    <div className="grid w-full grid-cols-[repeat(auto-fill,minmax(6.5rem,1fr))] gap-x-4 text-2xs tabular-nums">
      {INSTRUMENTS.map((instrumentId) => (
        <LiveQuote
          key={instrumentId}
          instrumentId={instrumentId}
          staleAfterMs={STALE_AFTER_MS}
          className="flex gap-1 border-b py-0.5"
        >
          <span className="mr-auto text-muted-foreground">{instrumentId}</span>
          <Price instrumentId={instrumentId} log={log} />
        </LiveQuote>
      ))}
    </div>
  );
});

function Totals({ log }: { log: DrawingLog }) {
  const [totals, setTotals] = useState(log.totals);
  useEffect(() => {
    // Polls twice a second instead of being told of each drawing. The copy is needed because React
    // skips an update that passes the same object.
    const timer = setInterval(() => setTotals({ ...log.totals }), 500);
    return () => clearInterval(timer);
  }, [log]);
  return Object.entries(totals).map(([label, count]) => (
    <span key={label} className="text-2xs text-muted-foreground tabular-nums">
      <b className="text-foreground">{count}</b> {label}
    </span>
  ));
}

function Content() {
  const [market, setMarket] = useState<Market>('open');
  const [log] = useState(() => new DrawingLog());
  // Runs once, before the board first renders: the session is marked as connected, then every
  // contract gets a first price, so no row starts without a quote.
  const [core] = useState(() => {
    const created = createTradingCore();
    created.sessionRuntime.sync(SESSION);
    publishQuotes(created.marketDataBus, () => true);
    return created;
  });

  // Only the open market starts the timer. When paused, the session stays connected but no ticks
  // arrive, so quotes pass the stale limit; when disconnected, the overlay is set as well. The
  // cleanup stops the old timer before the next state applies.
  useEffect(() => {
    core.sessionRuntime.sync({ ...SESSION, connectionOverlay: market === 'disconnected' ? 'ctp' : null });
    if (market !== 'open') return;
    // At 40 rounds a second an ordinary contract trades about 1.6 times a second, and every tenth
    // one about once in 8 seconds, well beyond STALE_AFTER_MS.
    const timer = setInterval(() => publishQuotes(core.marketDataBus, tradesNow), 25);
    return () => clearInterval(timer);
  }, [core, market]);

  return (
    <CtpTradingContext value={core}>
      <Sample label={`${INSTRUMENTS.length} contracts: last price, and how often it was drawn`}>
        <PillTabs items={MARKETS} activeKey={market} onChange={setMarket} />
        <Totals log={log} />
        <Board log={log} />
      </Sample>
    </CtpTradingContext>
  );
}

export const section = { title: 'Quotes', Content };
