import { ORDER_CANCEL_UNKNOWN, type PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import type {
  RequestCommandResult,
  RequestCommandType,
  TradingCommand,
} from '@/ctp-trading/requests/trading-command';
import { generateSubmissionClientOrderId } from '@/ctp-trading/vocabulary/client-order-id';
import type { ConfirmOrderRisk } from '../client/client-context';
import type { RuntimeLink } from './link/runtime-link';
import type { RuntimeSession } from './runtime-session';
import type { RuntimeTrading } from './runtime-trading';

interface CommandTargets {
  readonly link: RuntimeLink;
  readonly session: RuntimeSession;
  readonly trading: RuntimeTrading;
  /** Risk questions of a command go to the window that sent it. */
  readonly confirmWith: (senderId: number) => ConfirmOrderRisk;
}

type CommandType = TradingCommand['type'];
type Outcome<Type> = Type extends RequestCommandType ? Answer<RequestCommandResult<Type>> : unknown;
type Answer<Result> = [Result] extends [undefined] ? void | Promise<void> : Result | Promise<Result>;

export type CommandHandlers = {
  readonly [Type in CommandType]: (
    command: Extract<TradingCommand, { type: Type }>,
    senderId: number,
  ) => Outcome<Type>;
};

/** What each command of the windows does. */
export function createCommandHandlers(targets: CommandTargets): CommandHandlers {
  const { link, session, trading, confirmWith } = targets;
  const { login, subscriptions, accountRefresh } = session;
  const { strategyBatches } = trading;
  const client = link.ensureClient;
  const admit = (input: PlaceOrderInput) => {
    const order = { ...input, clientOrderId: input.clientOrderId ?? generateSubmissionClientOrderId() };
    strategyBatches.admit(order);
    return order;
  };
  return {
    connect: async ({ host, port, relogin }) => {
      await login.departure;
      await link.gateway.connect({ host, port }, relogin === true);
    },
    'query-sites': () => link.sites.querySites(),
    'probe-sites': ({ siteIds }) => client().probeSites(siteIds),
    login: ({ userId, password, siteId, startMd }) =>
      login.login({ userId, password, siteId, ...(startMd !== undefined && { startMd }) }),
    'change-password': (command) => login.changePassword(command),
    logout: () => login.logoutAndDisconnect(),
    'confirm-settlement': () => client().confirmSettlement(),
    'cancel-settlement': () => client().declineBootstrapSettlement(),
    'query-settlement-history': ({ mode, value }) => client().querySettlementHistory(mode, value),

    'query-account-detail': () => client().queryAccountDetail(),
    'query-bank-contract-banks': () => client().queryContractBanks(),
    'query-bank-signed-accounts': () => client().querySignedBankAccounts(),
    'query-bank-transfer-serials': ({ currencyId }) => client().queryTransferSerials(currencyId),
    'bank-transfer-deposit': ({ input }) =>
      trading.transfers.follow('deposit', input, () => client().deposit(input)),
    'bank-transfer-withdraw': ({ input }) =>
      trading.transfers.follow('withdraw', input, () => client().withdraw(input)),
    'query-bank-balance': ({ input }) => client().queryBankBalance(input),
    'query-bank-transfer-inflight': () =>
      trading.transfers.describe(() => link.findClient()?.queryBankTransferInflight()),
    'settle-bank-transfer': () => trading.transfers.settle(),

    'place-order': ({ input }, senderId) => client().placeOrder(admit(input), confirmWith(senderId)),
    'place-orders': ({ inputs }, senderId) => client().placeOrders(inputs.map(admit), confirmWith(senderId)),
    'check-order-ahead': ({ instrumentId }) => link.findClient()?.checkOrderAhead(instrumentId),
    'cancel-order': async ({ input }, senderId) => {
      const result = await client().cancelOrder(input, confirmWith(senderId));
      const isOut = result?.success || result?.errorCode === ORDER_CANCEL_UNKNOWN;
      if (isOut) trading.unwantedOrders.follow(input);
      return result;
    },
    'reprice-order': ({ input }, senderId) => {
      // The cancel would go out, and nothing take the order's place.
      link.watch.requireResponse('order.new');
      return client().repriceOrder(input, confirmWith(senderId));
    },
    'replace-close-orders': ({ input }) => client().replaceCloseOrders(input),
    'cancel-all-orders': () => trading.cancelAllOrders(),
    'begin-strategy-batch': ({ batchId }, senderId) => strategyBatches.begin(senderId, batchId),
    'end-strategy-batch': ({ batchId }) => strategyBatches.end(batchId),
    'start-reverse-position': ({ input }, senderId) => trading.reversals.start(senderId, input),
    'query-order-margin-preview': ({ inputs }) => client().queryOrderMarginPreview(inputs),

    'create-conditional-order': ({ input }) => client().createConditionalOrder(input),
    'update-conditional-order': ({ input }) => client().updateConditionalOrder(input),
    'cancel-conditional-order': ({ input }) => client().cancelConditionalOrder(input),
    'set-conditional-order-enabled': ({ input }) => client().setConditionalOrderEnabled(input),
    'delete-conditional-order': ({ input }) => client().deleteConditionalOrder(input),
    'delete-all-conditional-orders': () => client().deleteAllConditionalOrders(),
    'cancel-all-conditional-orders': () => client().cancelAllConditionalOrders(),
    'refresh-conditional-orders': () => client().refreshConditionalOrders(),

    'place-exec-order': ({ input }) => client().placeExecOrder(input),
    'cancel-exec-order': ({ input }) => client().cancelExecOrder(input),

    'refresh-account': () => client().refreshAccount(),
    'refresh-positions': () => client().refreshPositions(),
    'refresh-orders': () => client().refreshOrders(),
    'refresh-exec-orders': () => client().refreshExecOrders(),
    'refresh-trades': () => client().refreshTrades(),
    'refresh-instruments': () => session.instrumentRefresh.refreshInstrumentCatalog(),
    'query-broker-trading-params': () => client().queryBrokerTradingParams(),
    'query-threshold-rules': () => client().queryThresholdRules(),
    'save-info-rate-thresholds': ({ input }) => session.thresholds.save(client(), input),

    'sync-market-owner': ({ ownerId, symbols }, senderId) =>
      subscriptions.setMarketOwner(senderId, ownerId, symbols),
    'acquire-account-refresh': ({ ownerId }, senderId) =>
      accountRefresh.setAccountRefreshOwner(senderId, ownerId, true),
    'release-account-refresh': ({ ownerId }, senderId) =>
      accountRefresh.setAccountRefreshOwner(senderId, ownerId, false),
  };
}
