import { afterEach, describe, expect, it, vi } from 'vitest';
import { buildReversePositionPlan } from '@/ctp-trading/orders/reverse-position-plan';
import {
  isTerminalReversePositionStatus,
  type ReversePositionTask,
} from '@/ctp-trading/requests/reverse-position-task';
import type { Account } from '@/local-market/gateway/account/account';
import { MORNING, openBroker } from './broker';
import { pass, takeOverTime, waitUntil } from './fake-time';
import { openTerminal, type Terminal } from './terminal';

/** What is left when the process dies: the journal on the disk, and the account at the broker. */
interface Remains {
  readonly tasks: readonly ReversePositionTask[];
  readonly account: Account;
}

afterEach(() => vi.useRealTimers());

/** Yields the remains after every write of the journal. */
async function runReversal(): Promise<Remains[]> {
  const broker = await openBroker();
  const remains: Remains[] = [];
  const saveReversePositionTasks = (tasks: readonly ReversePositionTask[]) =>
    remains.push({ tasks: structuredClone(tasks), account: broker.readBook().account });
  const terminal = openTerminal({ ...broker, storage: { saveReversePositionTasks } });
  await terminal.login();
  startReversal(terminal);
  await waitUntil(() => remains.at(-1)?.tasks[0]?.status === 'completed');
  await terminal.close();
  await broker.close();
  return remains;
}

/** Of a position that has to be closed by two orders. */
function startReversal({ windows: [window] }: Terminal): void {
  const { positions, orders } = window.state;
  const { instrumentId, exchangeId, hedgeFlag } = Object.values(positions).find(
    ({ todayPosition, ydPosition }) => todayPosition > 0 && ydPosition > 0,
  )!;
  const scope = { instrumentId, exchangeId, hedgeFlag, sourceDirection: 'LONG' } as const;
  const result = buildReversePositionPlan({ positions, orders, ...scope, maxVolume: 500 });
  if (!result.ok) throw new Error(result.reason);
  const input = { ...scope, priceMode: 'opponent', expectedPlan: result.plan };
  void window.invoke({ type: 'start-reverse-position', input });
}

/** Starts the app again with what is left; yields what it shows, and the orders that it sends. */
async function restart({ tasks, account }: Remains) {
  const broker = await openBroker(account);
  const terminal = openTerminal({ ...broker, storage: { readReversePositionTasks: () => tasks } });
  await terminal.login();
  await pass(15_000);
  const [shown] = terminal.windows[0].state.reversePositionTasks;
  const sent = terminal.requests.filter(({ type }) => type.startsWith('order.'));
  await terminal.close();
  await broker.close();
  return { status: shown?.status, statusMessage: shown?.statusMessage, sent };
}

describe('a reversal that is cut short by a kill of the app', () => {
  it('is shown as interrupted, and nothing is sent for it, whatever step it was at', async () => {
    takeOverTime(MORNING);
    const remains = await runReversal();
    const running = remains.filter(({ tasks }) => !isTerminalReversePositionStatus(tasks[0]!.status));
    expect(new Set(running.map(({ tasks }) => tasks[0]!.status))).toEqual(
      new Set([
        'submitting_close_batch',
        'waiting_close_fills',
        'validating_post_close_position',
        'submitting_open_batch',
        'waiting_open_updates',
        'waiting_open_fills',
      ]),
    );
    for (const step of running) {
      expect(await restart(step)).toEqual({
        status: 'interrupted',
        statusMessage: '客户端重启后任务状态不确定，已停止自动续单，请人工核对持仓和委托',
        sent: [],
      });
    }
  }, 60_000);
});

it('a reversal opens nothing once its user has cancelled all orders', async () => {
  takeOverTime(MORNING);
  const broker = await openBroker();
  const terminal = openTerminal(broker);
  await terminal.login();
  startReversal(terminal);
  const findOrders = () => terminal.requests.filter(({ type }) => type === 'order.new');
  await waitUntil(() => findOrders().length > 0);
  const [, otherWindow] = terminal.windows;
  otherWindow.send({ type: 'cancel-all-orders' });
  await pass(15_000);
  expect(otherWindow.state.reversePositionTasks).toMatchObject([{ status: 'interrupted' }]);
  expect(findOrders().filter(({ data }) => data?.offset === 'OPEN')).toEqual([]);
  await terminal.close();
  await broker.close();
});
