import type { GatewayPushType, GatewayRequestType } from '@/gateway-protocol/message-types';
import type { Fault } from '@/local-market/gateway/faults/fault';
import type { RandomStream } from '@/local-market/market/random-stream';
import type { BreakableLink, Loss } from './breakable-link';
import type { Broker } from './broker';

const REQUESTS: readonly GatewayRequestType[] = [
  'order.new',
  'order.new',
  'order.new',
  'order.cancel',
  'order.replace',
  'order.inforate.check',
  'query.account',
  'query.positions',
  'query.orders',
  'query.trades',
  'conditional_order.create',
  'conditional_order.modify',
  'exec_order.insert',
  'exec_order.action',
  'bank_transfer.deposit',
  'md.subscribe',
  'conditional_order.query',
  'site.list',
  'user.login',
  'user.logout',
];
const QUERIES: readonly GatewayRequestType[] = [
  'query.account',
  'query.positions',
  'query.orders',
  'query.trades',
];
const ROWS: readonly GatewayPushType[] = ['position.update', 'order.update', 'trade.update'];
/** What a client can do without in a row, or has to ask for again. */
const FIELDS = ['login_generation', 'order_terminal', 'event_source', 'order_status', 'position', 'trade_id'];
const LOSSES: readonly Loss[] = ['nothing', 'requests', 'answers'];

/** Lets one thing go wrong; yields what it was. */
export function makeMischief(random: RandomStream, broker: Broker, link: BreakableLink): string {
  const pick = <T>(list: readonly T[]): T => list[Math.floor(random.uniform() * list.length)]!;
  const lots = 1 + Math.floor(random.uniform() * 3);
  const faults: readonly (() => Fault | readonly Fault[])[] = [
    () => ({ kind: 'refuse', on: pick(REQUESTS), times: 1, code: '-1', message: 'CTP:系统忙' }),
    () => ({ kind: 'drop-ack', on: pick(REQUESTS), times: 1 }),
    () => ({ kind: 'delay-ack', on: pick(REQUESTS), times: 1, ms: pick([200, 1200, 3000, 9000]) }),
    () => ({ kind: 'repeat-ack', on: pick(REQUESTS), times: 1 }),
    () => ({ kind: 'lose-request', on: pick(REQUESTS), times: 1 }),
    () => ({ kind: 'lose-request', on: 'order.new', times: 1 }),
    // Nobody hears of it.
    () => [
      { kind: 'refuse', on: 'order.new', times: 1, code: '-1', message: 'CTP:系统忙' },
      { kind: 'drop-ack', on: 'order.new', times: 1 },
    ],
    () => ({ kind: 'lose-answer', on: pick(REQUESTS), times: 1 }),
    () => ({ kind: 'omit-field', on: pick(ROWS), times: 1, field: pick(FIELDS) }),
    () => ({ kind: 'flow-control', on: pick(QUERIES), times: pick([1, 3]) }),
    () => ({ kind: 'delay-answer', on: pick(QUERIES), times: 1, ms: pick([300, 2500]) }),
    () => ({ kind: 'delay-answer', on: pick(QUERIES), times: 1, ms: pick([300, 2500]) }),
    () => ({ kind: 'cut-link', on: pick(QUERIES), times: 1 }),
    () => ({ kind: 'break-answer', on: pick(QUERIES), times: 1, ms: pick([500, 4000]) }),
    () => ({ kind: 'empty-row', on: 'account.update', times: 1 }),
    () => ({ kind: 'unreadable-code', on: pick(ROWS), times: 1 }),
    () => ({ kind: 'reject-order', times: 1, message: '交易所拒绝了报单' }),
    () => ({ kind: 'reject-cancel', times: 1, message: '交易所拒绝了撤单' }),
    () => ({ kind: 'partial-fill', times: 1, volume: lots }),
    () => ({ kind: 'partial-fill', times: 3, volume: lots, rest: 1 }),
    () => ({ kind: 'refuse-transfer', times: 1, message: '银行系统维护中' }),
    () => ({ kind: 'bank-silence', times: 1 }),
    () => ({ kind: 'hang', ms: pick([2000, 25_000]) }),
    () => ({ kind: 'mute-quotes', ms: pick([2000, 70_000]) }),
    () => ({ kind: 'restart-front' }),
    () => ({ kind: 'lose-trader', ms: pick([500, 4000]) }),
    () => ({ kind: 'lose-trader', ms: pick([500, 4000]), refusal: 'CTP:还没有初始化' }),
    () => ({ kind: 'lose-market', ms: pick([500, 4000]) }),
    () => ({ kind: 'expire-session' }),
    () => ({ kind: 'hang', ms: pick([500, 5000, 30_000]) }),
  ];
  if (random.uniform() < 0.15) {
    const loss = pick(LOSSES);
    link.lose(loss);
    setTimeout(link.cut, pick([0, 200, 1000]));
    return `the link breaks, and swallows ${loss}`;
  }
  const chosen = [pick(faults)()].flat();
  broker.misbehave(...chosen);
  return JSON.stringify(chosen);
}
