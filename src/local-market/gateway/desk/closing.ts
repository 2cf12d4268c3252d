import type { Direction } from '@/ctp-trading/vocabulary/directions';
import type { Account } from '../account/account';
import type { Contract } from '../contracts/contract';
import { positionSideOf } from '../exchange/book-fill';
import { findHolding, type HoldingKey, type LotChoice, lotsClosedBy, volumeOf } from '../exchange/holdings';
import { type Leg, legsOf } from '../exchange/legs';
import { isWorking, type OrderTerms, remainingOf } from '../exchange/order';
import type { Refusal } from './refusal';

type FindContract = (id: string) => Contract | undefined;

const REFUSALS: Readonly<Record<LotChoice, Refusal>> = {
  all: { code: '30', message: 'CTP:平仓量超过持仓量' },
  today: { code: '50', message: 'CTP:平今仓位不足' },
  earlier: { code: '51', message: 'CTP:平昨仓位不足' },
};

function holdingKeyOf({ contract, side, offset, hedgeFlag }: Leg): HoldingKey {
  return { contractId: contract.id, side: positionSideOf(side, offset), hedgeFlag };
}

/** Lots of a position that working orders are closing. */
export function frozenVolume(
  { orders }: Pick<Account, 'orders'>,
  position: { readonly contractId: string; readonly side: Direction; readonly hedgeFlag: string },
  choice: LotChoice,
  findContract: FindContract,
): number {
  let frozen = 0;
  for (const order of orders) {
    if (!isWorking(order) || order.offset === 'OPEN') continue;
    const contract = findContract(order.contractId);
    for (const leg of contract ? legsOf(contract, order) : []) {
      const key = holdingKeyOf(leg);
      const closes = lotsClosedBy(leg.offset, leg.contract.exchange);
      const isSame =
        key.contractId === position.contractId &&
        key.side === position.side &&
        key.hedgeFlag === position.hedgeFlag;
      if (isSame && (choice === 'all' || closes === 'all' || closes === choice)) frozen += remainingOf(order);
    }
  }
  return frozen;
}

/** What is held and not being closed by another order. */
export function closableVolume(
  account: Account,
  leg: Leg,
  findContract: FindContract,
  choice = lotsClosedBy(leg.offset, leg.contract.exchange),
): number {
  const key = holdingKeyOf(leg);
  const held = volumeOf(findHolding(account.holdings, key), choice);
  return held - frozenVolume(account, key, choice, findContract);
}

/** Why a position cannot be closed; nothing when it can. */
export function findClosingRefusal(
  account: Account,
  terms: OrderTerms,
  contract: Contract,
  findContract: FindContract,
): Refusal | undefined {
  if (terms.offset === 'OPEN') return undefined;
  for (const leg of legsOf(contract, terms)) {
    if (closableVolume(account, leg, findContract) >= terms.volume) continue;
    const choice = lotsClosedBy(leg.offset, leg.contract.exchange);
    const held = volumeOf(findHolding(account.holdings, holdingKeyOf(leg)), choice);
    if (held < terms.volume) return REFUSALS[choice];
    return { code: 'INSUFFICIENT_CLOSE_AVAILABLE', message: '可平数量不足，已有平仓委托可能占用了可用仓位' };
  }
  return undefined;
}
