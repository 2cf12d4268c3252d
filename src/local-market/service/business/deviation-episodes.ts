import type { DeviationTimelinePoint, DevlensEpisode } from '@/http/deviations/deviations-contract';
import type { Deviation } from '../../market/events/deviations';
import type { OptionQuote } from '../../market/options/option-quote';
import { figure, sumOf } from '../figures';
import type { MarketView } from '../market-view';

/** Exchange and broker together, a lot. */
const FEE = 2.5;
/** Below that open interest, or with wider quotes, a deal at these prices is doubtful. */
const [THIN_INTEREST, WIDE_QUOTE] = [100, 0.2];

interface QuotedLeg {
  quote: OptionQuote;
  side: 'ask' | 'bid';
  quantity: number;
}

function quotedLegs({ market }: MarketView, { series, legs }: Deviation, then: number): QuotedLeg[] {
  return legs.flatMap(({ right, strike, side, quantity }) => {
    const quote = market.option(series, right, strike, then);
    return quote ? [{ quote, side, quantity }] : [];
  });
}

/** Yuan that one group yields, before fees, at whichever prices its legs are dealt. */
function gainOf(
  view: MarketView,
  { series, kind }: Deviation,
  legs: QuotedLeg[],
  then: number,
  priceOf: (leg: QuotedLeg) => number,
) {
  const dealt = sumOf(legs, (leg) => (leg.side === 'bid' ? 1 : -1) * leg.quantity * priceOf(leg));
  const [first] = legs;
  const price = view.market.lastPrice(series.underlying, then);
  const exercised = kind === 'single_leg_intrinsic' && first ? Math.abs(price - first.quote.strike) : 0;
  return (dealt + exercised) * series.terms.multiplier;
}

/** An episode with all that can be asked about it. */
export type Episode = Required<Pick<DevlensEpisode, 'legs' | 'economics'>> &
  DevlensEpisode & { timeline(): DeviationTimelinePoint[] };

/** What has been seen of a deviation by now; nothing before it begins. */
export function episodeOf(view: MarketView, deviation: Deviation): Episode | undefined {
  const { market, at } = view;
  const { series, from, to, kind, id, firstMinute } = deviation;
  if (at < from) return undefined;
  const { time, isOpen } = market.momentAt(at, series.product);
  const isLive = isOpen && at < to;
  const lastSeen = Math.min(time, to) - (isLive ? 0 : 1);
  const { minute, step } = market.momentAt(lastSeen, series.product);
  const legs = quotedLegs(view, deviation, lastSeen);
  const gainAt = (then: number, priceOf: (leg: QuotedLeg) => number) =>
    gainOf(view, deviation, quotedLegs(view, deviation, then), then, priceOf);
  const dealtPrice = ({ quote, side }: QuotedLeg) => quote[side];
  const fee = FEE * sumOf(legs, ({ quantity }) => quantity);
  const net = gainAt(lastSeen, dealtPrice) - fee;
  const spreads = legs.map(({ quote }) => (2 * (quote.ask - quote.bid)) / (quote.ask + quote.bid));
  const minInterest = Math.min(...legs.map(({ quote }) => quote.openInterest));
  const maxSpread = Math.max(...spreads);
  return {
    id,
    sym: series.product.optionCode,
    series: series.product.optionCode + series.exp.slice(2),
    detector: kind,
    tier: net > 0 ? 'net' : 'gross',
    ...(net <= 0 && { tier_note: '偏差未覆盖已计手续费' }),
    net_cny: figure(net),
    status: isLive ? 'live' : 'closed',
    visible_s: 60 * (minute - firstMinute) + Math.floor(step / 2),
    max_quote_age_s: 0,
    flags: {
      low_liq: minInterest < THIN_INTEREST || maxSpread > WIDE_QUOTE,
      suspect_basis: series.product.exchange === 'CFFEX',
      ask_driven: gainAt(lastSeen, ({ quote }) => (quote.bid + quote.ask) / 2) <= 0,
      fee_provisional: true,
    },
    last_seen_ms: lastSeen,
    max_rel_spread: figure(maxSpread),
    min_oi: minInterest,
    legs: legs.map((leg) => ({
      strike: leg.quote.strike,
      px: dealtPrice(leg),
      qty: leg.quantity,
      opt: leg.quote.right,
      side: leg.side,
    })),
    economics: { mult: series.terms.multiplier, fee_cny: fee },
    timeline: () =>
      market.underlyingBars(series.underlying, 1, { from, to: lastSeen }, at).map((bar) => {
        const then = Math.min(bar.time - 1, lastSeen);
        return { ts_ms: then, net_cny: figure(gainAt(then, dealtPrice) - fee) };
      }),
  };
}
