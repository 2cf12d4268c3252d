import type { Direction } from '@/ctp-trading/vocabulary/directions';
import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import { feeOf } from '../contracts/charges';
import type { Outright } from '../contracts/contract';
import type { Ledger } from './funds';
import { addLot, type Holding, lotsClosedBy, takeLots } from './holdings';

export type OrderSide = 'BUY' | 'SELL';

export interface Fill {
  readonly contract: Outright;
  readonly side: OrderSide;
  readonly offset: Offset;
  readonly hedgeFlag: string;
  readonly price: number;
  readonly volume: number;
  /** Of the spread that was traded. */
  readonly spreadId?: string;
}

export interface BookedFill {
  readonly holdings: readonly Holding[];
  readonly ledger: Ledger;
  readonly commission: number;
  /** Against the last settlement, and against the opening price. */
  readonly closeProfit: number;
  readonly closeProfitByTrade: number;
  readonly closeTodayVolume: number;
  readonly closeYesterdayVolume: number;
}

/** The position that an order builds up or takes down. */
export function positionSideOf(side: OrderSide, offset: Offset): Direction {
  return (side === 'BUY') === (offset === 'OPEN') ? 'LONG' : 'SHORT';
}

/** What a fill makes of positions and money. */
export function bookFill(
  holdings: readonly Holding[],
  ledger: Ledger,
  fill: Fill,
  revision: number,
): BookedFill {
  const { contract, side, offset, hedgeFlag, price, volume, spreadId } = fill;
  const positionSide = positionSideOf(side, offset);
  const key = { contractId: contract.id, side: positionSide, hedgeFlag };
  const value = price * volume * contract.multiplier;
  const premium = contract.kind === 'option' ? (side === 'SELL' ? value : -value) : 0;

  if (offset === 'OPEN') {
    const lot = { volume, openPrice: price, basis: price, isToday: true, spreadId };
    const commission = feeOf(contract, price, false) * volume;
    return {
      holdings: addLot(holdings, key, lot, revision),
      ledger: {
        ...ledger,
        commission: ledger.commission + commission,
        premium: ledger.premium + premium,
      },
      commission,
      closeProfit: 0,
      closeProfitByTrade: 0,
      closeTodayVolume: 0,
      closeYesterdayVolume: 0,
    };
  }

  const choice = lotsClosedBy(offset, contract.exchange);
  const { holdings: left, taken } = takeLots(holdings, key, volume, choice, revision);
  const sign = positionSide === 'LONG' ? contract.multiplier : -contract.multiplier;
  let [commission, closeProfit, closeProfitByTrade, closeTodayVolume] = [0, 0, 0, 0];
  for (const lot of taken) {
    commission += feeOf(contract, price, lot.isToday) * lot.volume;
    closeProfit += (price - lot.basis) * lot.volume * sign;
    closeProfitByTrade += (price - lot.openPrice) * lot.volume * sign;
    if (lot.isToday) closeTodayVolume += lot.volume;
  }
  return {
    holdings: left,
    ledger: {
      ...ledger,
      commission: ledger.commission + commission,
      premium: ledger.premium + premium,
      closeProfit: ledger.closeProfit + (contract.kind === 'option' ? 0 : closeProfit),
    },
    commission,
    closeProfit,
    closeProfitByTrade,
    closeTodayVolume,
    closeYesterdayVolume: volume - closeTodayVolume,
  };
}
