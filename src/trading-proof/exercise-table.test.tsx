// @vitest-environment happy-dom
import { isDeepStrictEqual } from 'node:util';
import { fireEvent, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import type { Position } from '@/ctp-trading/records/position';
import type { Fault } from '@/local-market/gateway/faults/fault';
import { ExecOrdersTable } from '@/renderer/pages/trading-tables/exercise/ExecOrdersTable';
import { ExercisePanel } from '@/renderer/pages/trading-tables/exercise/ExercisePanel';
import { useCtpTradingState } from '@/renderer/shared/trading/provider/hooks';
import { pass } from './fake-time';
import { readRows, type ShownDesk, showDesk } from './shown-desk';
import { told } from './told-notices';

vi.mock('@/analytics/client-logger', () => ({ createLogger: () => ({ info() {}, warn() {}, error() {} }) }));
vi.mock('@/components/toast/toast', () => import('./told-notices'));

let desk: ShownDesk;
afterEach(() => desk.close());

const isLongOption = ({ instrumentId, posDirection }: Position) =>
  posDirection === 'LONG' && /-[CP]-/.test(instrumentId);

function Exercise() {
  const position = useCtpTradingState(({ positions }) => Object.values(positions).find(isLongOption) ?? null);
  return position && <ExercisePanel position={position} onClose={() => {}} />;
}

const ACTIONS = {
  'exec_order.insert': () => {
    const confirm = screen.getByRole('button', { name: '确定' });
    fireEvent.click(confirm);
    // Out of the money it asks once more.
    if (confirm.textContent === '仍要行权') fireEvent.click(confirm);
  },
  'exec_order.action': () => {
    fireEvent.click(screen.getAllByText('撤单')[0]!);
    fireEvent.click(screen.getByText('确定撤单'));
  },
};

const refuse = (on: string): Fault => ({ kind: 'refuse', on, times: 1, code: '-1', message: 'CTP:系统忙' });
const dropAck = (on: string): Fault => ({ kind: 'drop-ack', on, times: 1 });
const lose = (on: string): Fault => ({ kind: 'lose-request', on, times: 1 });
const expire = (): Fault => ({ kind: 'expire-session' });

const readTable = () =>
  readRows(screen.getByRole('grid', { name: '行权单' })).map(
    ({ 0: number, 2: contract, 9: result, 11: volume }) => [number, contract, result, volume],
  );
const readBroker = () =>
  desk.broker
    .readBook()
    .account.execOrders.map(({ sysId, contractId, status, volume }) => [
      ...[sysId, contractId, status === 'CANCELED' ? '已经取消' : '没有执行', String(volume)],
    ]);

/** What the user reads, and whether the broker has done it. */
it.each<[keyof typeof ACTIONS, string, ((on: string) => Fault) | undefined, string, boolean]>([
  ['exec_order.insert', 'accepted', undefined, '行权下单成功', true],
  ['exec_order.insert', 'refused', refuse, '行权下单失败', false],
  // The declaration itself is reported all the same.
  ['exec_order.insert', 'unanswered', dropAck, '行权下单成功', true],
  ['exec_order.insert', 'lost', lose, '行权申报状态未知', false],
  ['exec_order.insert', 'sent without a session', expire, '行权申报状态未知', false],
  ['exec_order.action', 'accepted', undefined, '行权撤单已提交', true],
  ['exec_order.action', 'refused', refuse, '行权撤单失败', false],
  ['exec_order.action', 'unanswered', dropAck, '行权撤单状态未知', true],
  ['exec_order.action', 'sent without a session', expire, '行权撤单状态未知', false],
])('%s, %s', async (request, _fate, fault, notice, isDone) => {
  document.body.innerHTML = '<div id="workspace-drawing-area"></div>';
  desk = await showDesk([ExecOrdersTable], <Exercise />);
  told.length = 0;
  const before = readBroker();
  if (fault) desk.broker.misbehave(fault(request));
  ACTIONS[request]();
  await pass(12_000);
  expect(told).toEqual([notice]);
  expect(isDeepStrictEqual(readBroker(), before)).toBe(!isDone);
  expect(readTable().sort()).toEqual(readBroker().sort());
});
