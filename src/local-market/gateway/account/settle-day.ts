import type { Direction } from '@/ctp-trading/vocabulary/directions';
import type { Future, Option, Outright } from '../contracts/contract';
import type { ExecOrder } from '../exchange/exec-order';
import { addLot, type Holding, takeLots, volumeOf } from '../exchange/holdings';

/** The end of a trading day. */
export interface DayEnd {
  /** YYYYMMDD */
  readonly day: string;
  readonly contractOf: (id: string) => Outright;
  readonly futureOf: (option: Option) => Future;
  readonly settlementOf: (contract: Outright) => number;
  readonly declarations: readonly Pick<ExecOrder, 'contractId' | 'hedgeFlag' | 'volume' | 'action'>[];
}

export interface SettledDay {
  /** None of them is of today any more. */
  readonly holdings: readonly Holding[];
  /** Money that the positions have made since the last settlement. */
  readonly profit: number;
}

/** Exercises options, marks futures to their settlement price and lets go of what has ended. */
export function settleDay(holdings: readonly Holding[], end: DayEnd): SettledDay {
  const exercised = exerciseOptions(holdings, end);
  let { profit } = exercised;
  const settled = exercised.holdings.flatMap((holding): Holding[] => {
    const contract = end.contractOf(holding.contractId);
    const hasEnded = contract.lastDay <= end.day;
    if (contract.kind === 'option') {
      return hasEnded ? [] : [{ ...holding, lots: holding.lots.map((lot) => ({ ...lot, isToday: false })) }];
    }
    const price = end.settlementOf(contract);
    profit += profitAt(holding, contract, price);
    const lots = holding.lots.map((lot) => ({ ...lot, basis: price, isToday: false }));
    return hasEnded ? [] : [{ ...holding, lots }];
  });
  return { holdings: settled, profit };
}

/** Profit since the last settlement, at a price. */
export function profitAt({ side, lots }: Holding, { multiplier }: Outright, price: number): number {
  const sign = side === 'LONG' ? multiplier : -multiplier;
  return lots.reduce((sum, lot) => sum + (price - lot.basis) * lot.volume * sign, 0);
}

function exerciseOptions(holdings: readonly Holding[], end: DayEnd): SettledDay {
  let result: SettledDay = { holdings, profit: 0 };
  for (const holding of holdings) {
    const contract = end.contractOf(holding.contractId);
    const volume = contract.kind === 'option' ? exercisedVolume(holding, contract, end) : 0;
    if (contract.kind === 'option' && volume > 0) result = exercise(result, holding, contract, volume, end);
  }
  return result;
}

/** Options in the money are exercised on their last day, unless their holder has given them up. */
function exercisedVolume(holding: Holding, option: Option, end: DayEnd): number {
  const held = volumeOf(holding);
  const declared = (action: ExecOrder['action']) =>
    end.declarations
      .filter((each) => each.contractId === holding.contractId && each.hedgeFlag === holding.hedgeFlag)
      .reduce((sum, each) => sum + (each.action === action ? each.volume : 0), 0);
  const isHolder = holding.side === 'LONG';
  if (option.lastDay > end.day) return isHolder ? Math.min(held, declared('EXEC')) : 0;
  if (valueAtEnd(option, end) <= 0) return 0;
  return isHolder ? Math.max(0, held - declared('ABANDON')) : held;
}

function valueAtEnd(option: Option, end: DayEnd): number {
  const price = end.settlementOf(end.futureOf(option));
  return option.right === 'C' ? price - option.strike : option.strike - price;
}

/** Index options are settled in money, all others turn into the future at the strike. */
function exercise(
  { holdings, profit }: SettledDay,
  holding: Holding,
  option: Option,
  volume: number,
  end: DayEnd,
): SettledDay {
  const revision = holding.revision + 1;
  const { holdings: left } = takeLots(holdings, holding, volume, 'all', revision);
  if (option.exchange === 'CFFEX') {
    const value = valueAtEnd(option, end) * option.multiplier * volume;
    return { holdings: left, profit: profit + (holding.side === 'LONG' ? value : -value) };
  }
  const side: Direction = (option.right === 'C') === (holding.side === 'LONG') ? 'LONG' : 'SHORT';
  const key = { contractId: end.futureOf(option).id, side, hedgeFlag: holding.hedgeFlag };
  const lot = { volume, openPrice: option.strike, basis: option.strike, isToday: true };
  return { holdings: addLot(left, key, lot, revision), profit };
}
