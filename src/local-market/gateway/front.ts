import type { WebSocket } from 'ws';
import type { SimulatedMarket } from '../market/simulated-market';
import type { TradingSite } from '../sites';
import type { Account } from './account/account';
import { Counter } from './counter';
import type { AutoOrders } from './desk/auto-orders';
import { ConditionalOrders } from './desk/conditional-orders';
import { ExecOrders } from './desk/exec-orders';
import { type Fault, isFrontFault } from './faults/fault';
import { FaultPlan } from './faults/fault-plan';
import { ClientLink } from './link/client-link';
import { AccountFeed } from './messages/account-feed';
import { createBankHandlers } from './messages/bank-handlers';
import { CatalogueFeed } from './messages/catalogue-feed';
import { createConditionalHandlers } from './messages/conditional-handlers';
import { conditionalOrderRow } from './messages/conditional-order-row';
import { createExecHandlers } from './messages/exec-handlers';
import { execOrderRow } from './messages/exec-order-row';
import { createMarginHandler } from './messages/margin-handler';
import { createAutoOrders, createOrderHandlers } from './messages/order-handlers';
import { createOrderReports } from './messages/order-reports';
import { createQueryHandlers } from './messages/query-handlers';
import { QuoteFeed } from './messages/quote-feed';
import { createReplaceHandler } from './messages/replace-handler';
import { createSessionHandlers } from './messages/session-handlers';
import { createSiteHandlers } from './messages/site-handlers';
import { createThresholdHandlers } from './messages/threshold-handlers';
import { TradingSession } from './session/trading-session';

/** How long the broker's front is away when a new trading day begins. */
const DAY_TURN_MS = 2000;

export interface FrontOptions {
  readonly market: SimulatedMarket;
  readonly now: () => number;
  readonly sites: readonly TradingSite[];
  readonly account: Account;
  /** Of other clients, who may log in once he has logged out. */
  readonly findAccount?: (userId: string) => Account | undefined;
  readonly save: (account: Account) => void;
}

/** Everything behind the link: the client's login, his account and the exchanges. */
export class Front {
  readonly #faults = new FaultPlan();
  readonly #link = new ClientLink(this.#faults, (ms) => this.#session.loseTrader(ms));
  readonly #counter: Counter;
  readonly #session: TradingSession;
  readonly #autoOrders: AutoOrders;
  readonly #conditionalOrders: ConditionalOrders;
  readonly #execOrders: ExecOrders;
  readonly #quoteFeed: QuoteFeed;
  #stumble = '';

  constructor({ market, now, sites, account, findAccount = () => undefined, save }: FrontOptions) {
    const { push } = this.#link;
    const faults = this.#faults;
    const reports = createOrderReports(
      push,
      () => this.#counter.account,
      (order) => this.#autoOrders.noteOrder(order),
    );
    const counter = new Counter({ market, now, account, save, reports, faults });
    counter.turnDay();
    this.#counter = counter;
    const accountFeed = new AccountFeed(counter);
    const catalogueFeed = new CatalogueFeed(counter);
    const session = new TradingSession({ counter, accountFeed, catalogueFeed, push });
    this.#session = session;
    const autoOrders = createAutoOrders(counter, push);
    this.#autoOrders = autoOrders;
    this.#quoteFeed = new QuoteFeed(counter, session, push);
    this.#conditionalOrders = new ConditionalOrders({
      counter,
      findRoute: () => (session.mayTrade ? session.route : undefined),
      hasLostOrder: () => {
        const fault = faults.take('break-stop');
        if (fault) session.loseTrader(fault.ms);
        return fault !== undefined;
      },
      onChange: (order) => push('conditional_order.update', conditionalOrderRow(order, counter.account)),
    });
    this.#execOrders = new ExecOrders(counter);
    this.#link.answerWith({
      ...createSiteHandlers(sites, session),
      ...createSessionHandlers({ counter, session, sites, findAccount, faults }),
      ...createQueryHandlers({ counter, session, accountFeed, catalogueFeed }),
      ...createOrderHandlers({ counter, session, autoOrders }),
      ...createReplaceHandler(counter, session),
      ...createConditionalHandlers(this.#conditionalOrders, accountFeed),
      ...createExecHandlers(this.#execOrders, session),
      ...createThresholdHandlers(counter.store),
      ...createMarginHandler(counter),
      ...createBankHandlers({ counter, session, faults }),
      ...this.#quoteFeed.handlers,
    });
  }

  open(socket: WebSocket): void {
    this.#quoteFeed.forgetSubscriptions();
    this.#link.open(socket);
    this.#session.resume();
  }

  /** Time has passed: prices move, orders trade, days end. */
  moveOn(): void {
    try {
      if (this.#counter.turnDay()) this.#session.loseTrader(DAY_TURN_MS);
      this.#counter.orders.serveRestingOrders();
      this.#conditionalOrders.watchPrices();
      const findFailure = () => this.#faults.take('exercise-failure')?.result;
      for (const order of this.#execOrders.workOffDeclarations(findFailure)) {
        this.#link.push('exec_order.update', execOrderRow(order));
      }
      this.#quoteFeed.pushQuotes();
      this.#stumble = '';
    } catch (error) {
      // It is tried again at once: the same fault is told once.
      if (String(error) !== this.#stumble) console.error('The market could not move on', error);
      this.#stumble = String(error);
    }
  }

  readonly misbehave = (faults: readonly Fault[]): void => {
    for (const fault of faults) {
      if (!isFrontFault(fault)) this.#faults.add(fault);
      else if (fault.kind === 'lose-trader') this.#session.loseTrader(fault.ms, fault.refusal);
      else if (fault.kind === 'lose-market') this.#session.loseMarket(fault.ms);
      else if (fault.kind === 'hang') this.#link.hang(fault.ms);
      else if (fault.kind === 'mute-quotes') this.#quoteFeed.mute(fault.ms);
      else {
        if (fault.kind === 'restart-front') this.#link.cut();
        this.#session.logout();
      }
    }
  };
}
