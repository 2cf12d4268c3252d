import { HOUR_MS, parseDay } from '@/shared-core/clock';
import type { Account } from '../account/account';
import type { Option } from '../contracts/contract';
import type { Counter } from '../counter';
import { type ExecOrder, exerciseValue, isDeclared } from '../exchange/exec-order';
import { findHolding, type LotChoice, splitsClosing, volumeOf } from '../exchange/holdings';
import type { OrderRoute } from './order-desk';
import type { Refusal } from './refusal';

/** Half past three of the trading day. */
const RESULTS_COME_AT = 15.5 * HOUR_MS;

export type ExecRequest = Pick<
  ExecOrder,
  | 'clientExecOrderId'
  | 'contractId'
  | 'volume'
  | 'offset'
  | 'hedgeFlag'
  | 'action'
  | 'side'
  | 'reservePositionFlag'
  | 'closeFlag'
>;

/** Takes what holders of options declare; it is carried out when the day is settled. */
export class ExecOrders {
  readonly #counter: Counter;

  constructor(counter: Counter) {
    this.#counter = counter;
  }

  submit(request: ExecRequest, route: OrderRoute): ExecOrder | Refusal {
    const { account, contracts, store, now } = this.#counter;
    const at = now();
    const contract = contracts.find(request.contractId, at);
    if (contract?.kind !== 'option') return { code: '16', message: 'CTP:找不到合约' };
    const tradingDay = this.#counter.tradingDay();
    if (request.side === 'SHORT') return { code: 'NO_RIGHT', message: 'CTP:义务方不能行权' };
    // Index options can only be exercised on their last day, and only for a profit.
    if (contract.exchange === 'CFFEX' && request.action === 'EXEC') {
      if (contract.lastDay > tradingDay) return { code: 'NOT_YET', message: 'CTP:未到行权日' };
      if (this.#valueOf(contract) < 0) return { code: 'OUT_OF_MONEY', message: 'CTP:虚值期权不能行权' };
    }
    if (contract.lastDay > tradingDay && request.action === 'ABANDON') {
      return { code: 'NOT_YET', message: 'CTP:未到到期日，不能弃权' };
    }
    if (request.volume > declarableVolume(account, request, contract.exchange)) {
      return { code: '30', message: 'CTP:行权数量超过持仓量' };
    }
    const number = String(store.nextNumber());
    const order: ExecOrder = {
      ...request,
      ...route,
      sysId: number,
      execOrderRef: number,
      exchange: contract.exchange,
      status: 'DECLARED',
      tradingDay,
      insertedAt: at,
    };
    store.update({ execOrders: [...store.current.execOrders, order] });
    return order;
  }

  cancel(sysId: string, clientExecOrderId: string): ExecOrder | Refusal {
    const { store, now } = this.#counter;
    const order = store.current.execOrders.find((known) =>
      sysId ? known.sysId === sysId : known.clientExecOrderId === clientExecOrderId,
    );
    if (!order) return { code: '25', message: 'CTP:找不到相应的行权申报' };
    if (!isDeclared(order)) return { code: '26', message: 'CTP:行权申报已撤销' };
    if (order.result) return { code: '26', message: 'CTP:行权申报已执行，不能再撤' };
    const canceled: ExecOrder = { ...order, status: 'CANCELED', canceledAt: now() };
    const execOrders = store.current.execOrders.map((known) => (known === order ? canceled : known));
    store.update({ execOrders });
    return canceled;
  }

  /** After the close the exchange works on what was declared. Yields the orders that have a result now. */
  workOffDeclarations(findFailure: () => string | undefined): readonly ExecOrder[] {
    const { account, contracts, store, now } = this.#counter;
    const waiting = account.execOrders.filter(
      (order) => isDeclared(order) && !order.result && now() >= parseDay(order.tradingDay)! + RESULTS_COME_AT,
    );
    if (waiting.length === 0) return waiting;
    const done = waiting.map((order): ExecOrder => {
      const { contractId, side, hedgeFlag, volume } = order;
      const contract = contracts.find(contractId, now());
      const isIndexOption = contract?.kind === 'option' && contract.exchange === 'CFFEX';
      if (isIndexOption && order.action === 'EXEC' && this.#valueOf(contract) <= 0) {
        return { ...order, status: 'CANCELED', canceledAt: now() };
      }
      const held = volumeOf(findHolding(account.holdings, { contractId, side, hedgeFlag }));
      return { ...order, result: findFailure() ?? (held < volume ? 'NO_POSITION' : 'OK') };
    });
    store.update({
      execOrders: account.execOrders.map((order) => done.find(({ sysId }) => sysId === order.sysId) ?? order),
    });
    return done;
  }

  #valueOf(option: Option): number {
    const { quotes, now } = this.#counter;
    return exerciseValue(option, quotes.underlyingOf(option, now()).last);
  }
}

/** What is held and not declared yet. */
function declarableVolume(
  { holdings, execOrders }: Account,
  { contractId, hedgeFlag, side, offset }: ExecRequest,
  exchange: string,
): number {
  const choice: LotChoice = !splitsClosing(exchange) ? 'all' : offset === 'CLOSETODAY' ? 'today' : 'earlier';
  const held = volumeOf(findHolding(holdings, { contractId, side, hedgeFlag }), choice);
  const declared = execOrders
    .filter((order) => isDeclared(order) && order.contractId === contractId && order.hedgeFlag === hedgeFlag)
    .filter((order) => choice === 'all' || order.offset === offset)
    .reduce((sum, order) => sum + order.volume, 0);
  return held - declared;
}
