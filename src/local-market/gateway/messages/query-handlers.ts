import type { Counter } from '../counter';
import type { Refusal } from '../desk/refusal';
import type { TradingSession } from '../session/trading-session';
import type { AccountFeed } from './account-feed';
import type { CatalogueFeed } from './catalogue-feed';
import type { Handler, Handlers, Push, Reply } from './reply';

interface QueryContext {
  readonly counter: Counter;
  readonly session: TradingSession;
  readonly accountFeed: AccountFeed;
  readonly catalogueFeed: CatalogueFeed;
}

type QueryRequest =
  | 'query.account'
  | 'query.positions'
  | 'query.orders'
  | 'query.trades'
  | 'query.exec_orders'
  | 'query.broker_trading_params'
  | 'query.instrument';

const NOT_LOGGED_IN: Refusal = { code: 'NOT_LOGGED_IN', message: '尚未登录' };
const IN_PROGRESS: Refusal = { code: 'QUERY_IN_PROGRESS', message: '正在核对交易数据' };

/** CTP's codes: earlier positions at the last settlement, new ones at their opening price. */
const MARGIN_PRICE_TYPE = '4';
/** The larger one of last price and last settlement. */
const ROYALTY_PRICE_TYPE = '5';

/** Whole snapshots on request: an acknowledgement first, then the rows. */
export function createQueryHandlers(context: QueryContext): Handlers<QueryRequest> {
  const { counter, session, accountFeed, catalogueFeed } = context;

  const query =
    (answer: (push: Push) => void | Promise<void>): Handler =>
    (_data, reply: Reply) => {
      if (!session.status.isLoggedIn || !session.status.isTraderUp) reply.refuse(NOT_LOGGED_IN);
      else if (session.isReconciling) reply.refuse(IN_PROGRESS);
      else {
        reply.ack();
        return answer(reply.push);
      }
    };

  return {
    'query.account': query((push) => accountFeed.pushAccount(push)),
    'query.positions': query((push) => accountFeed.pushPositions(push, session.status.generation)),
    'query.orders': query((push) => accountFeed.pushOrders(push)),
    'query.trades': query((push) => accountFeed.pushTrades(push)),
    'query.exec_orders': query((push) => accountFeed.pushExecOrders(push)),
    'query.broker_trading_params': query((push) =>
      push('broker_trading_params.info', {
        investor_id: counter.account.userId,
        margin_price_type: MARGIN_PRICE_TYPE,
        option_royalty_price_type: ROYALTY_PRICE_TYPE,
        algorithm: '1',
        avail_include_close_profit: '0',
        currency_id: 'CNY',
        is_last: true,
      }),
    ),
    'query.instrument': query((push) => {
      const { generation } = session.status;
      return catalogueFeed.pushInstruments(push, {
        phase: 'background',
        sessionGeneration: generation,
        isWanted: () => session.status.generation === generation,
      });
    }),
  };
}
