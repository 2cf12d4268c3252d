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
    ['a direction in other words', { direction: 'BUY' }, '买卖方向'],
    ['no direction', { direction: undefined }, '买卖方向'],
    ['no offset', { offset: undefined }, '开平'],
    ['less than nothing', { volume: -3 }, '数量'],
    ['half a lot', { volume: 0.5 }, '数量'],
    ['a volume in text', { volume: '1' }, '数量'],
    ['no price', { price: Number.NaN }, '价格'],
    ['an absurd price type', { priceType: 'CHEAP' }, '价格类型'],
    ['an absurd time in force', { timeInForce: 'NEVER' }, '有效期'],
    ['no text for a contract', { instrumentId: { toString: 'rb2610' } }, '合约'],
  ])('order nothing with %s', (_case, fields, name) => {
    expect(() => check({ type: 'place-order', input: { ...order, ...fields } })).toThrow(
      `指令未执行：${name}无效`,
    );
  });

  it.each([
    [{ type: 'place-order' }, 'input'],
    [{ type: 'cancel-order', input: { orderSysId: 7 } }, 'input.orderSysId'],
    [
      { type: 'replace-close-orders', input: { cancelOrderIds: [''], newOrder: order } },
      'input.cancelOrderIds.0',
    ],
    [{ type: 'sync-market-owner', ownerId: 'chain', symbols: 'rb2610' }, 'symbols'],
    [{ type: 'connect', host: '127.0.0.1', port: '8080' }, 'port'],
  ])('%o fails for its %s', (command, field) => {
    expect(() => check(command)).toThrow(`指令未执行：程序数据有误（${field}）`);
  });

  it('leave to whoever carries them out what has words of its own there', () => {
    const stop = { ...order, side: 'BUY_STP', triggerPrice: Number.NaN, volume: 0.5, timeInForce: 'GFD' };
    const commands = [
      { type: 'create-conditional-order', input: { ...stop, direction: undefined, instrumentId: ' ' } },
      { type: 'delete-conditional-order', input: { conditionalId: '' } },
      { type: 'reprice-order', input: { cancelInput: { orderSysId: '1' }, newPrice: 3500, newVolume: 0.5 } },
      { type: 'query-order-margin-preview', inputs: [{ legId: '1', input: { ...order, instrumentId: '' } }] },
    ];
    for (const command of commands) expect(check(command)).toMatchObject({ type: command.type });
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
