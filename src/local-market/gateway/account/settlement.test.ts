import { describe, expect, it } from 'vitest';
import type { Direction } from '@/ctp-trading/vocabulary/directions';
import { RandomStream } from '../../market/random-stream';
import { bookFill, type Fill } from '../exchange/book-fill';
import { fundsOf, openLedger } from '../exchange/funds';
import { type Holding, volumeOf } from '../exchange/holdings';
import { future, option, outright } from '../testing/contracts';
import type { DayEnd } from './day-end';
import { settleDay } from './settle-day';

const HEDGE_FLAG = 'SPECULATION';

function endOfDay(day: string, settlement: number, changes: Partial<DayEnd> = {}): DayEnd {
  return {
    day,
    contractOf: outright,
    futureOf: ({ series }) => future(series.underlying.code),
    settlementOf: () => settlement,
    declarations: [],
    ...changes,
  };
}

describe('the end of a trading day', () => {
  const holding = (contractId: string, side: Direction): Holding => ({
    contractId,
    side,
    hedgeFlag: HEDGE_FLAG,
    revision: 1,
    lots: [{ volume: 2, openPrice: 40, basis: 40, isToday: true }],
  });
  const lastDay = option('m2705-C-2800').lastDay;
  const indexDay = option('IO2701-C-5000').lastDay;

  it.each<[string, Direction, string, number, string, number]>([
    // Options in the money become futures at their strike, which are then worth the settlement price.
    ['m2705-C-2800', 'LONG', lastDay, 2850, 'm2705 LONG', 50 * 10 * 2],
    ['m2705-C-2800', 'SHORT', lastDay, 2850, 'm2705 SHORT', -50 * 10 * 2],
    ['m2705-P-2800', 'SHORT', lastDay, 2790, 'm2705 LONG', -10 * 10 * 2],
    ['m2705-P-2800', 'LONG', lastDay, 2850, '', 0],
    ['m2705-C-2800', 'LONG', '20261210', 2850, 'm2705-C-2800 LONG', 0],
    // Index options are paid out.
    ['IO2701-C-5000', 'LONG', indexDay, 5030, '', 30 * 100 * 2],
    ['m2705', 'SHORT', '20261210', 50, 'm2705 SHORT', -10 * 10 * 2],
    ['m2705', 'LONG', future('m2705').lastDay, 50, '', 10 * 10 * 2],
  ])('%s %s on %s at %d leaves "%s"', (id, side, day, settlement, left, profit) => {
    const settled = settleDay([holding(id, side)], endOfDay(day, settlement));
    expect(settled.holdings.map((each) => `${each.contractId} ${each.side}`).join()).toBe(left);
    expect(settled.profit).toBeCloseTo(profit);
    expect(settled.holdings.flatMap(({ lots }) => lots).some(({ isToday }) => isToday)).toBe(false);
  });

  const describeLots = (holdings: readonly Holding[]) =>
    holdings.map((each) => `${volumeOf(each)} ${each.contractId} ${each.side}`).join();

  it.each<[string, 'EXEC' | 'ABANDON', string, number, string, number]>([
    ['m2705-C-2800', 'EXEC', '20261210', 2850, '1 m2705-C-2800 LONG,1 m2705 LONG', 50 * 10],
    ['m2705-C-2800', 'ABANDON', lastDay, 2850, '1 m2705 LONG', 50 * 10],
    // Whatever it costs, but for index options.
    ['m2705-C-2800', 'EXEC', lastDay, 2770, '1 m2705 LONG', -30 * 10],
    ['IO2701-C-5000', 'EXEC', indexDay, 4990, '', 0],
  ])(
    'of two %s, one declared %s on %s at %d, leaves "%s"',
    (contractId, action, day, price, left, profit) => {
      const order = { contractId, hedgeFlag: HEDGE_FLAG, volume: 1, action, closeFlag: 'NOT_TO_CLOSE' };
      const settled = settleDay(
        [holding(contractId, 'LONG')],
        endOfDay(day, price, { declarations: [order] }),
      );
      expect([describeLots(settled.holdings), settled.profit]).toEqual([left, profit]);
    },
  );

  it('lets the future of an exercise close opposite lots where that was asked for, and earns the same', () => {
    const short: Holding = {
      ...holding('m2705', 'SHORT'),
      lots: [
        { volume: 1, openPrice: 2900, basis: 2900, isToday: false },
        { volume: 3, openPrice: 2820, basis: 2820, isToday: true },
      ],
    };
    const settle = (closeFlag: string) => {
      const ids = ['m2705-C-2800', 'm2705-P-2900'];
      const terms = { hedgeFlag: HEDGE_FLAG, volume: 2, action: 'EXEC', closeFlag } as const;
      const declarations = ids.map((contractId) => ({ ...terms, contractId }));
      const held = [short, ...ids.map((id) => holding(id, 'LONG'))];
      return settleDay(held, endOfDay('20261210', 2850, { declarations }));
    };
    const [kept, closed] = [settle('NOT_TO_CLOSE'), settle('AUTO_CLOSE')];
    expect(describeLots(kept.holdings)).toBe('6 m2705 SHORT,2 m2705 LONG');
    expect(closed.holdings.map(({ side, lots }) => [side, lots.map((lot) => lot.openPrice)])).toEqual([
      ['SHORT', [2820, 2900]],
    ]);
    expect(describeLots(closed.holdings)).toBe('4 m2705 SHORT');
    expect(closed.profit).toBe((50 - 3 * 30 + 2 * 50 + 2 * 50) * 10);
    expect(kept.profit).toBe(closed.profit);
  });
});

it('no money appears or vanishes, whatever is traded and however often it is settled', () => {
  const random = new RandomStream('money');
  const traded = [future('rb2705'), future('m2705'), option('m2705-C-2800')];
  let state = { holdings: [] as readonly Holding[], ledger: openLedger(1_000_000) };
  let cash = 1_000_000;
  const fill = (terms: Omit<Fill, 'hedgeFlag'>) => {
    const { contract, side, price, volume } = terms;
    const booked = bookFill(state.holdings, state.ledger, { ...terms, hedgeFlag: HEDGE_FLAG }, 1);
    state = booked;
    cash += (side === 'SELL' ? 1 : -1) * price * volume * contract.multiplier - booked.commission;
  };
  const price = () => 80 + Math.floor(40 * random.uniform());
  const nothing = { margin: 0, frozenMargin: 0, frozenCommission: 0, frozenPremium: 0 };

  for (let day = 0; day < 20; day++) {
    for (let deal = 0; deal < 10; deal++) {
      const contract = traded[Math.floor(traded.length * random.uniform())]!;
      const side = random.uniform() < 0.5 ? 'BUY' : 'SELL';
      fill({ contract, side, offset: 'OPEN', price: price(), volume: 1 + Math.floor(5 * random.uniform()) });
    }
    const { holdings, profit } = settleDay(state.holdings, endOfDay('20261210', price()));
    const { balance } = fundsOf(state.ledger, { ...nothing, positionProfit: profit });
    state = { holdings, ledger: openLedger(balance) };
  }
  for (const holding of state.holdings) {
    const side = holding.side === 'LONG' ? 'SELL' : 'BUY';
    const contract = outright(holding.contractId);
    fill({ contract, side, offset: 'CLOSE', price: price(), volume: volumeOf(holding) });
  }
  expect(state.holdings).toEqual([]);
  expect(fundsOf(state.ledger, { ...nothing, positionProfit: 0 }).balance).toBeCloseTo(cash, 4);
});
