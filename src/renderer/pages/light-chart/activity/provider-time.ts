import { parseDay } from '@/shared-core/clock';

const TIME =
  /^(\d{4}-\d\d-\d\d)[ T]((?:[01]\d|2[0-3]):[0-5]\d:[0-5]\d)(?:\.(\d{1,9}))?(Z|[+-](?:[01]\d|2[0-3]):?[0-5]\d)?$/;

/** The moment that a provider's text names; without a zone it is Shanghai's. Null for anything that is no such text. */
export function parseOptionChainProviderTime(value: unknown): number | null {
  const [text, date = '', time, fraction = '', zone = '+08:00'] =
    TIME.exec(typeof value === 'string' ? value.trim() : '') ?? [];
  if (!text || parseDay(date) === null) return null;
  const offset = zone.length === 5 ? `${zone.slice(0, 3)}:${zone.slice(3)}` : zone;
  return Date.parse(`${date}T${time}.${fraction.slice(0, 3).padEnd(3, '0')}${offset}`);
}
