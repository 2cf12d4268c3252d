import { describe, expect, it } from 'vitest';
import { clockFileOf, type Environment } from '@/market-clock/setting';
import { formatTime, parseDateTime } from '@/shared-core/clock';
import { chooseMarketTime } from './market-time';

const LOCAL = 'http://127.0.0.1:4321';

/** What every clock of a run shows that starts at that time. */
function clockAt(start: string, env: Environment = {}): string {
  const now = parseDateTime(start);
  return formatTime(now + chooseMarketTime(env, now).shiftMs, 'YYYY-MM-DD HH:mm');
}

describe('the clock of a local run', () => {
  it.each([
    ['a morning', '2026-12-31T09:10', '2026-12-31 09:10'],
    ['a commodity break, with shares open', '2026-12-31T10:20', '2026-12-31 10:20'],
    ['a night session', '2026-12-29T23:40', '2026-12-29 23:40'],
    ['the rest of Friday night', '2026-12-12T01:30', '2026-12-12 01:30'],
    ['a lunch', '2026-12-31T12:10', '2026-12-30 13:30'],
    ['the hours after the close', '2026-12-30T17:00', '2026-12-30 13:30'],
    ["New Year's Eve, which has no night session", '2026-12-31T21:30', '2026-12-31 13:30'],
    ['the holiday after it', '2027-01-01T10:00', '2026-12-31 13:30'],
    ['a Sunday night', '2027-01-03T21:30', '2026-12-31 13:30'],
    ['the small hours of a Monday', '2026-12-07T03:00', '2026-12-04 13:30'],
  ])('in %s', (_name, start, shown) => expect(clockAt(start)).toBe(shown));

  it('stands where it is set', () => {
    const sunday = '2027-01-03T12:00';
    expect(clockAt(sunday, { QUORVANE_TARVIK_MARKET_TIME: 'real' })).toBe('2027-01-03 12:00');
    expect(clockAt(sunday, { QUORVANE_TARVIK_MARKET_TIME: '2026-03-18T14:59' })).toBe('2026-03-18 14:59');
    expect(clockAt(sunday, { QUORVANE_TARVIK_MARKET_TIME: '2026-03-18T06:59Z' })).toBe('2026-03-18 14:59');
    expect(() => clockAt(sunday, { QUORVANE_TARVIK_MARKET_TIME: 'noon' })).toThrow('not "noon"');
  });
});

describe('beside a real service', () => {
  const services = [
    { QUORVANE_TARVIK_WEB_ORIGIN: 'https://quorvane.example' },
    { QUORVANE_TARVIK_MQTT_URL: 'wss://quorvane.example/mqtt' },
    // A tunnel to a real one.
    { QUORVANE_TARVIK_WEB_ORIGIN: 'http://127.0.0.1:8080' },
    { QUORVANE_TARVIK_WEB_ORIGIN: LOCAL, QUORVANE_TARVIK_MQTT_URL: 'wss://quorvane.example/mqtt' },
    { QUORVANE_TARVIK_WEB_ORIGIN: 'no address' },
  ];

  it.each(services)('the clock is never moved (%j)', (service) => {
    const now = parseDateTime('2027-01-03T12:00');
    const asked = { ...service, QUORVANE_TARVIK_MARKET_TIME: '2026-03-18T14:59' };
    for (const env of [service, asked]) expect(chooseMarketTime(env, now).shiftMs).toBe(0);
    // Nor by the clock of a local run.
    const leftOver = { QUORVANE_TARVIK_CLOCK: 'clock.json', QUORVANE_TARVIK_LOCAL_SERVICE: LOCAL };
    expect(clockFileOf({ ...leftOver, ...service })).toBeUndefined();
  });

  it('but it is beside the simulated market', () => {
    const env = {
      QUORVANE_TARVIK_CLOCK: 'clock.json',
      QUORVANE_TARVIK_LOCAL_SERVICE: LOCAL,
      QUORVANE_TARVIK_WEB_ORIGIN: LOCAL,
      QUORVANE_TARVIK_MQTT_URL: 'ws://127.0.0.1:4321/mqtt',
    };
    expect(clockFileOf(env)).toBe('clock.json');
  });
});
