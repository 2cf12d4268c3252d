import { describe, expect, it } from 'vitest';
import type { TradingCommand } from '@/ctp-trading/requests/trading-command';
import { checkCommand } from './command-checks';

const order = {
  instrumentId: 'rb2610',
  exchangeId: 'SHFE',
  direction: 'LONG',
  offset: 'OPEN',
  price: 3500,
  volume: 1,
};
const check = (command: object) => checkCommand(command as TradingCommand);

describe('commands of the windows', () => {
  it.each([
    ['a direction in other words', { direction: 'BUY' }, 'direction'],
    ['no direction', { direction: undefined }, 'direction'],
    ['no offset', { offset: undefined }, 'offset'],
    ['less than nothing', { volume: -3 }, 'volume'],
    ['half a lot', { volume: 0.5 }, 'volume'],
    ['a volume in text', { volume: '1' }, 'volume'],
    ['no price', { price: Number.NaN }, 'price'],
    ['an absurd price type', { priceType: 'CHEAP' }, 'priceType'],
    ['an absurd time in force', { timeInForce: 'NEVER' }, 'timeInForce'],
    ['no text for a contract', { instrumentId: { toString: 'rb2610' } }, 'instrumentId'],
  ])('order nothing with %s', (_case, fields, field) => {
    expect(() => check({ type: 'place-order', input: { ...order, ...fields } })).toThrow(
      `指令未执行：${field} 无效`,
    );
  });

  it.each([
    [{ type: 'place-order' }, 'input'],
    [{ type: 'cancel-order', input: { orderSysId: 7 } }, 'orderSysId'],
    [{ type: 'replace-close-orders', input: { cancelOrderIds: [''], newOrder: order } }, 'cancelOrderIds.0'],
    [{ type: 'sync-market-owner', ownerId: 'chain', symbols: 'rb2610' }, 'symbols'],
    [{ type: 'connect', host: '127.0.0.1', port: '8080' }, 'port'],
  ])('%o fails for its %s', (command, field) => {
    expect(() => check(command)).toThrow(`指令未执行：${field} 无效`);
  });

  it.each([{ type: 'constructor' }, {}, null])('%o is none', (command) => {
    expect(() => check(command as object)).toThrow('未知 CTP 命令');
  });

  it('keep what they may have, as it came, and lose the rest', () => {
    const input = { ...order, price: -5, offset: undefined, openCloseMode: 'AUTO_TODAY_FIRST' };
    expect(check({ type: 'place-order', input: { ...input, account: 'x' } })).toEqual({
      type: 'place-order',
      input,
    });
    const cancel = { type: 'cancel-order', input: { orderSysId: '         101' } };
    expect(check(cancel)).toEqual(cancel);
  });
});
