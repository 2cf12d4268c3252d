// @vitest-environment happy-dom
import { fireEvent, screen, within } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { Fault } from '@/local-market/gateway/faults/fault';
import { InfoRateHeaderActions } from '@/renderer/pages/trading-tables/info-rate/InfoRateHeaderActions';
import { complete, pass } from './fake-time';
import { type ShownDesk, showDesk } from './shown-desk';
import { told } from './told-notices';

vi.mock('@/analytics/client-logger', () => ({ createLogger: () => ({ info() {}, warn() {}, error() {} }) }));
vi.mock('@/components/toast/toast', () => import('./told-notices'));

let desk: ShownDesk;
beforeEach(async () => {
  desk = await showDesk([], <InfoRateHeaderActions />);
  told.length = 0;
});
afterEach(() => desk.close());

const REQUEST = { on: 'inforate.threshold.set', times: 1 };

/** What the user reads, and what the broker then watches. */
it.each<[string, Fault | undefined, string, number]>([
  ['are in force', undefined, '阈值配置已保存', 77],
  ['are refused', { kind: 'refuse', ...REQUEST, code: '-1', message: 'CTP:系统忙' }, '阈值保存部分失败', 5],
  ['are not answered for', { kind: 'drop-ack', ...REQUEST }, '阈值保存结果未知', 77],
  ['meet a lost session', { kind: 'expire-session' }, '阈值保存结果未知', 77],
])('limits %s', async (_fate, fault, notice, threshold) => {
  const [window] = desk.terminal.windows;
  const { instrumentId } = Object.values(window.state.positions).find(({ position }) => position > 0)!;
  const rule = { instrumentId, indicator: 'order_count', op: '>', threshold: 5 } as const;
  await complete(window.invoke({ type: 'save-info-rate-thresholds', input: { set: [rule], remove: [] } }));
  window.send({ type: 'query-threshold-rules' });
  await pass(500);

  fireEvent.click(screen.getByRole('button', { name: '阈值设置' }));
  const dialog = within(screen.getByRole('dialog'));
  const fields = dialog.getAllByLabelText<HTMLInputElement>('数值');
  fireEvent.change(fields.find(({ value }) => value === '5')!, { target: { value: '77' } });
  if (fault) desk.broker.misbehave(fault);
  fireEvent.click(dialog.getByRole('button', { name: '保存' }));
  await pass(25_000);
  expect(told).toEqual([notice]);
  expect(desk.broker.readBook().account.thresholds).toContainEqual(
    expect.objectContaining({ contractId: instrumentId, indicator: 'order_count', threshold }),
  );
});
