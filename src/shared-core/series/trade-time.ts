import { parseDateTime, parseDay, utcMidnight } from '../clock';

export type TradeTimeKind = 'day' | 'minute';

/** "YYYY-MM-DD" of a daily record; "YYYY-MM-DD HH:mm:ss" of a compact minute, other minute texts as they are. */
export function normalizeTradeDate(raw: string, kind: TradeTimeKind): string | null {
  const text = raw.trim();
  if (text === '') return null;
  if (kind === 'day') {
    const [, year, month, day] = /^(\d{4})-?(\d{2})-?(\d{2})/.exec(text) ?? [];
    return year ? `${year}-${month}-${day}` : null;
  }
  const compact = /^(\d{4})(\d{2})(\d{2})(\d{2})(\d{2})(\d{2})?$/.exec(text);
  if (!compact) return text;
  const [, year, month, day, hour, minute, second = '00'] = compact;
  return `${year}-${month}-${day} ${hour}:${minute}:${second}`;
}

/**
 * Daily records stand at 00:00 UTC of their date, as live daily bars do; all else is Shanghai time. Not a number
 * when it can't be read.
 */
export function tradeTimeMs(text: string): number {
  const day = /[:T]/.test(text) ? null : parseDay(text);
  return day === null ? parseDateTime(text) : utcMidnight(day);
}

export function parseTradingViewTimestampMs(time: unknown): number {
  const text = String(time).trim();
  const ms = tradeTimeMs(text);
  if (Number.isNaN(ms)) throw new Error(`Invalid TradingView timestamp: ${text}`);
  return ms;
}

/** Chart time: the unix seconds at which UTC shows the given wall-clock time. */
export function parseUtcTimestampSeconds(text: string): number {
  const iso = text.trim().replace(' ', 'T');
  const ms = Date.parse(iso.endsWith('Z') || !iso.includes('T') ? iso : `${iso}Z`);
  if (Number.isNaN(ms)) throw new Error(`Invalid time format: ${text}`);
  return Math.floor(ms / 1000);
}
