import { resolveBarTradingDay } from '@/shared-core/calendar/bar-time';
import { getTradingDayDisplayRanges } from '@/shared-core/calendar/recent-sessions';
import { parseSessionConfig } from '@/shared-core/calendar/session-config';
import { hasNightSession, rangeTime } from '@/shared-core/calendar/session-ranges';
import type { SessionSymbolInfo } from '@/shared-core/calendar/symbol-window';
import { MINUTE_MS, type Moment, parseDay } from '@/shared-core/clock';

export interface Session {
  start: number;
  end: number;
}

/** The exchange's last snapshot comes a moment after the close and belongs to the last bar. */
const CLOSING_GRACE_MS = MINUTE_MS - 1;

/** When a product trades, by its own description. */
export class TradingHours {
  readonly #config: ReturnType<typeof parseSessionConfig>;
  readonly #holidays: ReadonlySet<string>;
  readonly #hasNight: boolean;
  #latest: Session = { start: 0, end: 0 };

  private constructor(session: string, holidays: string) {
    this.#config = parseSessionConfig(session);
    this.#holidays = new Set(holidays.split(',').filter(Boolean));
    this.#hasNight = hasNightSession(this.#config);
  }

  static of(symbol: SessionSymbolInfo | null | undefined): TradingHours | null {
    return symbol?.session ? new TradingHours(symbol.session, symbol.session_holidays ?? '') : null;
  }

  /** The session that holds a moment, closing snapshot included. */
  sessionAt(moment: Moment): Session | null {
    const time = moment.valueOf();
    const holds = ({ start, end }: Session) => start <= time && time <= end + CLOSING_GRACE_MS;
    // Bars and ticks come session by session.
    if (holds(this.#latest)) return this.#latest;
    const day = resolveBarTradingDay(this.#config, this.#holidays, this.#hasNight, time);
    const session = this.#sessionsOf(day).find(holds);
    if (session) this.#latest = session;
    return session ?? null;
  }

  /** When a trading day (YYYYMMDD) opens: its night session is on an evening before. */
  openingOf(tradingDay: string): number | null {
    const date = parseDay(tradingDay);
    return date === null ? null : (this.#sessionsOf(date)[0]?.start ?? null);
  }

  #sessionsOf(tradingDay: number): Session[] {
    return getTradingDayDisplayRanges(tradingDay, this.#config, this.#holidays).map(({ start, end }) => ({
      start: rangeTime(start),
      end: rangeTime(end),
    }));
  }
}
