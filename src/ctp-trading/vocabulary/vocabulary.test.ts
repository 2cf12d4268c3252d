import { afterEach, describe, expect, it, vi } from 'vitest';
import { generateClientOrderId } from './client-order-id';
import { recoveredFrom } from './connection-status';
import { formatDirection, normalizeDirection } from './directions';
import { toCtpError } from './errors';
import { normalizeOffset, normalizeOffsetValue } from './offsets';
import { isOrderRejectedStatusMessage, normalizeOrderStatus } from './order-status';

afterEach(() => vi.useRealTimers());

describe('words of the gateway', () => {
  const readings: [read: (raw: never) => unknown, raw: unknown, expected: unknown][] = [
    [normalizeDirection, 'buy', 'LONG'],
    [normalizeDirection, 3, 'SHORT'],
    [formatDirection, 'long', '买'],
    [formatDirection, '0', '0'],
    [normalizeOffset, ' close_today ', 'CLOSETODAY'],
    [normalizeOffset, 4, 'CLOSEYESTERDAY'],
    [normalizeOffsetValue, 'mixed', 'MIXED'],
    [normalizeOffsetValue, '2', '2'],
    [normalizeOrderStatus, 'cancelled', 'CANCELED'],
    [normalizeOrderStatus, '2', 'PART_FILLED'],
    [normalizeOrderStatus, '4', 'SUBMITTED'],
    [normalizeOrderStatus, 'a', 'UNKNOWN'],
    [isOrderRejectedStatusMessage, 'CTP:可用资金不足', true],
    [isOrderRejectedStatusMessage, '已撤单', false],
  ];

  it.each(readings)('%o reads %j as %j', (read, raw, expected) => {
    expect(read(raw as never)).toBe(expected);
  });

  it.each([
    [() => normalizeDirection('0'), 'Unknown direction: 0'],
    [() => normalizeOffset('MIXED'), 'Unknown offset: MIXED'],
    [() => normalizeOffset('2'), 'Unknown offset: 2'],
  ])('refuses what it does not know: %#', (read, message) => {
    expect(read).toThrow(message);
  });
});

describe('client order ids', () => {
  it('never repeat, also when the clock steps back', () => {
    const now = Date.now() + 60_000;
    vi.useFakeTimers({ now });
    const ids = [generateClientOrderId(), generateClientOrderId('conditional')];
    vi.setSystemTime(now - 1000);
    ids.push(generateClientOrderId());
    expect(ids).toEqual([`web-${now}-1`, `conditional-${now}-2`, `web-${now}-3`]);
  });
});

it('keeps the code of an error record and gives every other failure one', () => {
  const reply = { code: 'X', message: 'refused', retryable: 'yes' };
  expect(toCtpError(reply)).toEqual({ code: 'X', message: 'refused', retryable: false });
  const boom = new Error('boom');
  expect(toCtpError(boom)).toEqual({ code: 'unknown', message: 'boom', cause: boom, retryable: false });
  expect(toCtpError('boom', '下单失败')).toMatchObject({ code: 'unknown', message: '下单失败' });
});

it('says what has recovered', () => {
  expect(recoveredFrom('market-down')).toBe('market-recovered');
  expect(recoveredFrom('trader-recovered')).toBe('trader-recovered');
  expect(recoveredFrom('none')).toBe('recovered');
});
