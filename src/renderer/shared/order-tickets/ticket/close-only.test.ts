import { expect, it } from 'vitest';
import { positionKey } from '@/ctp-trading/records/position';
import { sampleInstrument, samplePosition } from '@/ctp-trading/testing/sample-records';
import { findClosedPosition } from './close-only';
import { createSingleOrderTicketDraft } from './single-ticket';
import { checkTicket } from './ticket-checks';
import type { OrderTicketDraft } from './ticket-draft';

const closing = (exchangeId: string, volume: number, terms: Partial<OrderTicketDraft>): OrderTicketDraft => ({
  ...createSingleOrderTicketDraft({
    accountName: '',
    instrumentName: '',
    input: {
      instrumentId: 'rb2610',
      exchangeId,
      direction: 'SHORT',
      offset: 'OPEN',
      price: 3500,
      volume,
      priceType: 'LIMIT',
      timeInForce: 'GFD',
      hedgeFlag: 'SPECULATION',
    },
  }),
  closeOnlyOffsets: true,
  ...terms,
});
const today = { openCloseMode: 'AUTO_TODAY_FIRST' } as const;
const earlier = { openCloseMode: 'AUTO_YESTERDAY_FIRST' } as const;

// Three lots of today, four from before.
it.each<[string, string, number, Partial<OrderTicketDraft>, unknown[]]>([
  ['the lots of today', 'SHFE', 2, today, ['CLOSETODAY 2']],
  ['and then those before', 'SHFE', 7, today, ['CLOSETODAY 3', 'CLOSEYESTERDAY 4']],
  ['those before first', 'SHFE', 5, earlier, ['CLOSEYESTERDAY 4', 'CLOSETODAY 1']],
  ['lots of the chosen kind only', 'SHFE', 4, { offset: 'CLOSETODAY' }, ['当前只有 3 手可平今']],
  ['no more than there are', 'SHFE', 8, today, ['当前只有 7 手可平仓']],
  [
    'at once or not at all',
    'SHFE',
    7,
    { ...today, timeInForce: 'FAK' },
    ['CLOSETODAY 3', 'CLOSEYESTERDAY 4'],
  ],
  ['all alike elsewhere', 'DCE', 7, today, ['CLOSE 7']],
  ['even a choice that would open', 'DCE', 1, { offset: 'OPEN' }, ['CLOSE 1']],
  ['nothing of another hedge flag', 'DCE', 1, { ...today, hedgeFlag: 'HEDGE' }, ['当前没有持仓可平仓']],
])('a ticket that only closes closes %s', (_name, exchangeId, volume, terms, told) => {
  const draft = closing(exchangeId, volume, terms);
  const positions = Object.fromEntries(
    (['LONG', 'SHORT'] as const).map((posDirection) => [
      positionKey('rb2610', posDirection, 'SPECULATION'),
      samplePosition({ exchangeId, posDirection, ...(posDirection === 'SHORT' && { position: 1 }) }),
    ]),
  );
  const { orders, refusal } = checkTicket(draft, {
    rules: { instruments: [sampleInstrument({ exchangeId, maxLimitOrderVolume: 200 })] },
    hasLiveQuotes: true,
    pricedLegIds: new Set(),
    initialPrice: 3500,
    original: undefined,
    held: findClosedPosition(draft, positions),
  });
  // Left to the gateway, the rest of an order would open a position.
  expect(orders.filter(({ input }) => input.openCloseMode)).toEqual([]);
  const sent = orders.map(({ input }) => `${input.offset} ${input.volume}`);
  expect(sent.length > 0 ? sent : [refusal]).toEqual(told);
});
