// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import type { ComponentProps } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import type { FutureMonthRecord, FutureTermStructureReply } from '@/http/market/market-contract';
import { DailyKlineCard } from './DailyKlineCard';

// Stands in for the real panel with plain text that tells which product and month the card has
// passed on, so no chart is drawn and no days are asked for.
vi.mock('./kline/DailyKlinePanel', () => ({
  DailyKlinePanel: ({ productUnd, exp }: { productUnd: string; exp: string }) =>
    `days of ${productUnd}${exp}`,
}));
afterEach(cleanup);

/**
 * Only the open interest matters for picking the front month: { 202605: 9 } becomes { '202605': {
 * oi_tday: 9 } }.
 */
const reply = (interests: Record<string, number>): FutureTermStructureReply =>
  Object.fromEntries(
    Object.entries(interests).map(([month, oi_tday]) => [month, { oi_tday } as FutureMonthRecord]),
  );
type Query = ComponentProps<typeof DailyKlineCard>['query'];
const card = (code: string, data?: FutureTermStructureReply, error: Error | null = null) => (
  <DailyKlineCard code={code} isEtf={false} priceDecimals={0} query={{ data, error } as Query} />
);
const text = () => screen.getByRole('region').textContent;

it('shows the front month, whichever it is, until another one is chosen', () => {
  const { rerender } = render(card('M', reply({ 202605: 9, 202609: 5 })));
  expect(text()).toContain('days of M202605');
  // Open interest is now 9 in 202609 against 5 in 202605, so an unchosen card moves along.
  rerender(card('M', reply({ 202605: 5, 202609: 9, 202701: 1 })));
  expect(text()).toContain('days of M202609');
  fireEvent.click(screen.getByRole('button', { name: '2701' }));
  expect(text()).toContain('days of M202701');
  // The chosen 202701 exists for this product too and stays, although 202605 has more open
  // interest.
  rerender(card('Y', reply({ 202605: 9, 202701: 1 })));
  expect(text()).toContain('days of Y202701');
  // Here 202701 is missing, so the choice is dropped and the front month 202604 shows.
  rerender(card('CU', reply({ 202604: 9, 202605: 1 })));
  expect(text()).toContain('days of CU202604');
});

it.each([
  ['none', reply({}), null, '暂无日线数据'],
  ['a failure', undefined, new Error('离线'), '合约月份加载失败离线'],
  ['waiting', undefined, null, '加载中'],
])('tells %s from the rest', (_name, data, error, expected) => {
  render(card('M', data, error));
  expect(text()).toContain(expected);
});
