/*
 * Lays out the preparation of a login as a plain list of named steps, each with a function that
 * pushes one kind of data through the feeds. Nothing runs while the list is built: TradingSession
 * walks it in order, announces each step and awaits its run before the next.
 */
import type { AccountFeed } from '../messages/account-feed';
import type { CatalogueFeed } from '../messages/catalogue-feed';
import type { Push } from '../messages/reply';

export interface PreparationFeeds {
  readonly accountFeed: AccountFeed;
  readonly catalogueFeed: CatalogueFeed;
  /** Says nothing while no client is there. */
  readonly push: Push;
}

interface Step {
  /**
   * Steps of one phase must stay together in the list, since a change of phase makes the session
   * publish its whole status, and isReconciling goes by the name 'fact_reconciliation'.
   */
  readonly phase: string;
  readonly step: string;
  readonly run: () => void | Promise<void>;
}

/** Everything that a terminal must know before its user may trade, in the order in which it is told. */
export function createPreparationSteps(
  { accountFeed, catalogueFeed, push }: PreparationFeeds,
  sessionGeneration: number,
  isWanted: () => boolean,
): Step[] {
  const step = (phase: string, name: string, run: Step['run']): Step => ({ phase, step: name, run });
  const instruments = { phase: 'bootstrap', sessionGeneration, isWanted } as const;
  return [
    step('fact_reconciliation', 'query.trades', () => accountFeed.pushTrades(push)),
    step('fact_reconciliation', 'query.orders', () => accountFeed.pushOrders(push)),
    step('fact_reconciliation', 'query.positions', () => accountFeed.pushPositions(push, sessionGeneration)),
    step('metadata', 'query.investor', () => accountFeed.pushInvestor(push)),
    step('metadata', 'query.account', () => accountFeed.pushAccount(push)),
    step('metadata', 'query.exchange', () => catalogueFeed.pushExchanges(push)),
    step('metadata', 'query.product', () => catalogueFeed.pushProducts(push)),
    step('trading_supplement', 'query.exec_orders', () => {
      // Two kinds of orders share this step, so the client sees one progress message for both.
      accountFeed.pushExecOrders(push);
      accountFeed.pushConditionalOrders(push);
    }),
    step('instrument_gate', 'query.instrument', () => catalogueFeed.pushInstruments(push, instruments)),
  ];
}
