import type { GexEvent, GexReplayFrame } from '@/http/gamma/gamma-contract';
import { formatTime, MINUTE_MS } from '@/shared-core/clock';
import type { PriceBar } from '../../market/history/price-history';
import type { OptionSeries } from '../../market/options/series';
import { figure } from '../figures';
import type { MarketView } from '../market-view';
import { levelsOf } from './gamma-exposure';

const FRAME_MINUTES = 5;

interface TimedFrame {
  time: number;
  frame: GexReplayFrame;
}

const MOST_DAYS = 60;

function frameAt({ market }: MarketView, series: OptionSeries, time: number): TimedFrame {
  const chain = market.chain(series, time);
  // While the market is closed, this is the end of its last session.
  return { time, frame: { ts: formatTime(chain.time), spot: chain.price, ...levelsOf(chain) } };
}

/** How the exposure of a month stood every five minutes of a trading day, and how it stands. */
export class GammaDays {
  /** What has passed stays as it is. */
  readonly #days = new Map<string, TimedFrame[]>();

  framesOf(view: MarketView, series: OptionSeries, day: string): TimedFrame[] {
    const key = `${series.id}:${day}`;
    const past = this.#days.get(key) ?? [];
    this.#days.set(key, past);
    for (const oldest of this.#days.keys()) if (this.#days.size > MOST_DAYS) this.#days.delete(oldest);

    const segments = view.market.sessionsOn(day, series.product)?.segments ?? [];
    const last = Math.min(view.at, (segments.at(-1)?.end ?? view.at) - 1);
    for (const { start, end } of segments) {
      for (let time = start; time < Math.min(end, last); time += FRAME_MINUTES * MINUTE_MS) {
        if (time > (past.at(-1)?.time ?? 0)) past.push(frameAt(view, series, time));
      }
    }
    return [...past, frameAt(view, series, last)];
  }
}

/** So close counts as a touch; so far beyond counts as a break. */
const [TOUCH, BREAK] = [0.0008, 0.0035];
/** The same thing is told again after that many minutes at the earliest. */
const PAUSE_MINUTES = 30;
const LOWER_VOLATILITY = 0.15;

/** What the price did at one wall; `sign` is 1 for the upper one, -1 for the lower one. */
function wallEvent(bars: readonly PriceBar[], i: number, wall: number, sign: 1 | -1, isShort: boolean) {
  const beyond = (price: number) => sign * (price / wall - 1);
  const closes = bars.slice(i + 1, i + 6).map(({ close }) => beyond(close));
  const [before, bar] = [bars[i - 1], bars[i]];
  if (!before || !bar || closes.length < 3) return undefined;
  const [up, side] = sign === 1 ? ['up', 'call'] : ['down', 'put'];
  const now = beyond(bar.close);
  if (beyond(before.close) <= BREAK && now > BREAK && closes.slice(0, 3).every((close) => close > 0)) {
    return isShort ? `accel_break_${sign === 1 ? 'up' : 'dn'}` : `break_${up}`;
  }
  if (beyond(before.close) <= 0 && now > 0 && closes.slice(0, 3).some((close) => close <= 0)) {
    return `fail_${side}`;
  }
  const reach = beyond(sign === 1 ? bar.high : bar.low);
  const isTouch = Math.abs(reach) < TOUCH && now <= 0;
  return isTouch && closes.some((close) => close < -TOUCH) ? `reject_${side}` : undefined;
}

/** What happened at the walls and the flip, told by the closes of a trading day's minutes. */
export function gammaEvents(
  view: MarketView,
  series: OptionSeries,
  day: string,
  frames: readonly TimedFrame[],
): GexEvent[] {
  const { market, at } = view;
  const start = frames[0]?.time ?? at;
  const isOfDay = ({ tradingDay }: { tradingDay: string }) => tradingDay === day;
  const bars = market.underlyingBars(series.underlying, 1, { from: start, to: at }, at).filter(isOfDay);
  const volatilities = market.volatilityBars(series, 1, { from: start, to: at }, at).filter(isOfDay);
  const events: GexEvent[] = [];
  const toldAt = new Map<string, number>();
  const tell = (i: number, kind: string | undefined, level?: number | null) => {
    const bar = bars[i];
    if (!kind || !bar || i - (toldAt.get(kind) ?? Number.NEGATIVE_INFINITY) < PAUSE_MINUTES) return;
    toldAt.set(kind, i);
    const note = `收盘 ${bar.close}, 最高 ${bar.high}, 最低 ${bar.low}`;
    events.push({
      kind,
      ts: formatTime(bar.time, 'HH:mm'),
      ...(level && { level }),
      note,
      sym: series.product.optionCode,
    });
  };

  let lowest = volatilities[0]?.atm ?? 0;
  let next = 0;
  tell(0, 'open_snap');
  for (let i = 1; i < bars.length; i++) {
    const time = bars[i]!.time;
    while ((frames[next + 1]?.time ?? Number.POSITIVE_INFINITY) < time) next++;
    const levels = frames[next]?.frame;
    if (!levels) break;
    const { call_wall, put_wall, gamma_flip, net_gex_bn } = levels;
    if (call_wall) tell(i, wallEvent(bars, i, call_wall, 1, net_gex_bn < 0), call_wall);
    if (put_wall) tell(i, wallEvent(bars, i, put_wall, -1, net_gex_bn < 0), put_wall);
    if (gamma_flip) {
      const [before, close] = [bars[i - 1]!.close, bars[i]!.close];
      if (before < gamma_flip && close >= gamma_flip) tell(i, 'flip_up', gamma_flip);
      if (before > gamma_flip && close <= gamma_flip) tell(i, 'flip_down', gamma_flip);
    }
    const atm = volatilities[i]?.atm ?? lowest;
    if (atm < lowest - LOWER_VOLATILITY) {
      tell(i, 'iv_low', figure(atm));
      lowest = atm;
    }
  }
  return events;
}
