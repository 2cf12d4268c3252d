import type { GatewayData } from '@/gateway-protocol/message';
import type { GatewayPushType } from '@/gateway-protocol/message-types';
import type { Counter } from '../counter';
import { accountRow, combinationRows, positionRows, spreadPositionRows } from './account-rows';
import { conditionalOrderRow } from './conditional-order-row';
import { execOrderRow } from './exec-order-row';
import { orderRow, tradeRow } from './order-rows';
import type { Push } from './reply';

/** Rows of an answer go out one by one; an answer without any is one empty row. */
export function pushRows(
  push: Push,
  type: GatewayPushType,
  rows: readonly GatewayData[],
  common: GatewayData = {},
) {
  const frames = rows.length > 0 ? rows : [{}];
  frames.forEach((row, index) => {
    push(type, { ...row, ...common, is_last: index === frames.length - 1 });
  });
}

const QUERY_RESPONSE = { is_query_response: true };

/** The account as it stands, in whole snapshots. */
export class AccountFeed {
  readonly #counter: Counter;

  constructor(counter: Counter) {
    this.#counter = counter;
  }

  pushInvestor(push: Push): void {
    const { userId, investorName } = this.#counter.account;
    push('investor.info', { investor_id: userId, investor_name: investorName, is_last: true });
  }

  pushAccount(push: Push): void {
    push('account.update', accountRow(this.#counter.account, this.#counter.value()));
  }

  pushPositions(push: Push, generation: number): void {
    const { holdings, spreads } = this.#counter.value();
    const combinations = spreads.flatMap((spread) => combinationRows(spread, generation));
    pushRows(push, 'position.combine', combinations);
    const { quotes, now } = this.#counter;
    const rows = [
      ...holdings.flatMap((holding) => positionRows(holding, this.#counter, generation)),
      ...spreads.flatMap((position) =>
        spreadPositionRows(position, quotes.of(position.spread, now()).last, generation),
      ),
    ];
    pushRows(push, 'position.update', rows);
  }

  pushOrders(push: Push): void {
    const { account } = this.#counter;
    const rows = account.orders.map((order) => orderRow(order, account));
    pushRows(push, 'order.update', rows, QUERY_RESPONSE);
  }

  pushExecOrders(push: Push): void {
    const rows = this.#counter.account.execOrders.map(execOrderRow);
    pushRows(push, 'exec_order.update', rows, QUERY_RESPONSE);
  }

  pushConditionalOrders(push: Push): void {
    const { account } = this.#counter;
    push('conditional_order.snapshot', {
      items: account.conditionalOrders.map((order) => conditionalOrderRow(order, account)),
      recovery_recheck: account.conditionalOrders.some(({ status }) => status === 'RECOVERY_REQUIRED'),
    });
  }

  pushTrades(push: Push): void {
    const { account } = this.#counter;
    const rows = account.trades.map((trade) => tradeRow(trade, account));
    pushRows(push, 'trade.update', rows, { ...QUERY_RESPONSE, event_source: 'query' });
  }
}
