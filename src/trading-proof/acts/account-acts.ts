/*
 * Plays the account side of the desk: exercising options, withdrawing an exercise, moving money
 * between bank and broker, and watching quotes or counts. An act reads the window's present state,
 * lets the trader pick from it and sends a request with `window.invoke`. Exercises and transfers
 * are recorded with `trader.want` under a key and a line of terms, next to the promise of their
 * answer, while the other requests made here are handed to `trader.follow` without terms. An act
 * that finds nothing to work on returns without sending.
 */
import { DEMO_TRADING_LOGIN } from '@/local-market/gateway/demo-login';
import {
  chooseExerciseAction,
  createExerciseForm,
  toExecOrderInput,
  withoutDeclaredLots,
} from '@/renderer/pages/trading-tables/exercise/exercise-form';
import { line } from '../books/book';
import type { DeskWindow } from '../desk-window';
import type { Acts, Trader } from '../trader';
import { tellFate } from './tell-fate';

export const ACCOUNT_ACTS: Acts = [
  ['exercise', exercise],
  ['exercise', exercise],
  ['withdraw an exercise', withdrawExercise],
  ['move money', moveMoney],
  ['watch order counts', watchOrderCounts],
  [
    'watch quotes',
    (trader, window) => window.watch([1, 2, 3].map(() => trader.pick(trader.broker.contractIds)!)),
  ],
  ['refresh', (_trader, window) => window.refresh()],
  ['reopen the window', (_trader, window) => window.reopen()],
];

function exercise(trader: Trader, window: DeskWindow): void {
  const isOption = (id: string) =>
    window.state.instruments.some(({ instrumentId, optionsType }) => instrumentId === id && optionsType);
  // Only long positions in options qualify; an empty list gives no option, and the act ends.
  const option = trader.pick(
    Object.values(window.state.positions).filter(
      ({ instrumentId, posDirection }) => posDirection === 'LONG' && isOption(instrumentId),
    ),
  );
  if (!option) return;
  // Declarations already in the window's state are considered first. The form and the final input
  // must both start from this adjusted position, not from the raw one.
  const position = withoutDeclaredLots(option, window.state.execOrders);
  const form = createExerciseForm(position);
  const order = toExecOrderInput(
    {
      ...chooseExerciseAction(form, trader.pick(['EXEC', 'ABANDON'] as const)!),
      volume: trader.lots(form.volume),
      isSelfHedged: trader.chance(0.3),
    },
    position,
  );
  if (!order) return;
  const { instrumentId, exchangeId, hedgeFlag } = order;
  // With 7 records so far the id is `exercise-7`, which goes into the request and into the key, so
  // that the two can be matched.
  const clientExecOrderId = `exercise-${trader.records.length}`;
  const terms = line(
    ...[instrumentId, exchangeId, order.volume, order.offset, hedgeFlag, order.actionType],
    ...[order.posiDirection, order.reservePositionFlag, order.closeFlag],
  );
  const result = window
    .invoke({ type: 'place-exec-order', input: { ...order, clientExecOrderId } })
    .then(tellFate);
  trader.want({ key: `exercise ${clientExecOrderId}`, terms }, result);
}

function withdrawExercise(trader: Trader, window: DeskWindow): void {
  // A cancelled declaration cannot be withdrawn again, so it is left out of the choice.
  const declared = trader.pick(window.state.execOrders.filter(({ execResult }) => execResult !== 'CANCELED'));
  if (declared) trader.follow(window.invoke({ type: 'cancel-exec-order', input: declared }).then(tellFate));
}

function moveMoney(trader: Trader, window: DeskWindow): void {
  const { bankId, bankAccount, currency: currencyId } = trader.pick(trader.broker.readBook().account.cards)!;
  const { fundPassword, bankPassword } = DEMO_TRADING_LOGIN;
  // No two are alike.
  const amount = 1000 + trader.records.length;
  const direction = trader.chance(0.5) ? 'deposit' : 'withdraw';
  const input = { bankId, bankAccount, currencyId, fundPassword, bankPassword, amount };
  // A reply without success becomes a rejection, so that a refusal and a failed call arrive the
  // same way. The prefix 未知 ("unknown") tells a missing answer from a refusal.
  const result = window
    .invoke({ type: `bank-transfer-${direction}`, input })
    .then(({ success, errorCode, errorMessage }) => {
      // Without a code nobody has refused it: there was no answer.
      if (!success) throw new Error(errorCode ? errorMessage : `未知 ${errorMessage}`);
    });
  trader.want({ key: `transfer ${amount}`, terms: line(direction, bankId, bankAccount, amount) }, result);
}

function watchOrderCounts(trader: Trader, window: DeskWindow): void {
  const instrumentId = trader.pickPosition(window)?.instrumentId;
  const indicator = trader.pick(['order_count', 'cancel_count'] as const)!;
  if (!instrumentId) return;
  const rule = { instrumentId, indicator, op: '>=', threshold: trader.lots(6) } as const;
  trader.follow(window.invoke({ type: 'save-info-rate-thresholds', input: { set: [rule], remove: [] } }));
}
