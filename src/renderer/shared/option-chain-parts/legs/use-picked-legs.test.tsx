// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { expect, it, vi } from 'vitest';
import { sampleInstrument } from '@/ctp-trading/testing/sample-records';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import type { WorkspaceTab } from '../../../ground/desk/tabs/workspace-tab';
import { setTicketProgress } from '../../order-tickets/sending/ticket-progress';
import { CtpTradingContext } from '../../trading/provider/trading-context';
import { createTradingCore } from '../../trading/provider/trading-core';
import type { OptionLegClick } from './picked-legs';
import { usePickedLegs } from './use-picked-legs';

vi.mock('@/analytics/client-logger', () => ({ createLogger: () => ({ info() {}, warn() {}, error() {} }) }));
const told = vi.hoisted(() => vi.fn());
vi.mock('../../order-tickets/sending/order-notice', () => ({ showOrderNotice: told }));

const CODES = ['m2609-C-3100', 'm2609-C-3200'] as const;
const profile = {
  productUnd: 'M',
  productAlias: '豆粕',
  availableExpirations: [],
} as unknown as ProductProfile;

it('says so when a leg is picked that no order takes, as the last one is still on its way', () => {
  useWorkspaceStore
    .getState()
    .setTabs([{ id: 'a', name: 'a', sort: 0, widgets: [] } as unknown as WorkspaceTab]);
  const core = createTradingCore();
  core.store.applyStatePatch({
    instruments: CODES.map((instrumentId) => sampleInstrument({ instrumentId, exchangeId: 'DCE' })),
  });
  const wrapper = ({ children }: { children: ReactNode }) => (
    <CtpTradingContext value={core}>{children}</CtpTradingContext>
  );
  const chain = {
    activeProfile: profile,
    activeExpiration: '202609',
    widgetId: 'one',
    instrumentLink: { submit: () => {} },
  };
  const { result } = renderHook(() => usePickedLegs(chain), { wrapper });
  const pick = (strike: number) => {
    const quote = { contract_code: `m2609-C-${strike}`, bid: 20, ask: 21 };
    act(() =>
      result.current.toggleOptionLeg({ columnKey: 'ask', optionType: 'C', strike, quote } as OptionLegClick),
    );
    return result.current.picked.optionLegs.map((leg) => leg.contract_code);
  };
  expect([pick(3100), told.mock.calls]).toEqual([[CODES[0]], []]);
  setTicketProgress(result.current.picked.ticketId, { stage: 'sending' });
  expect(pick(3200)).toEqual([CODES[0]]);
  expect(told).toHaveBeenCalledWith(expect.objectContaining({ title: '合约未选中' }), expect.anything());
});
