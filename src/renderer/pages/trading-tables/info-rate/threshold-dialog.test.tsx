// @vitest-environment happy-dom
import { act, cleanup, render } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { CtpTradingContext } from '../../../shared/trading/provider/trading-context';
import { createTradingCore } from '../../../shared/trading/provider/trading-core';
import { InfoRateThresholdDialog } from './InfoRateThresholdDialog';

vi.mock('@/analytics/client-logger', () => ({ createLogger: () => ({ info() {}, warn() {}, error() {} }) }));
afterEach(cleanup);

it('keeps its rules over a break of the session, and from another account', () => {
  const core = createTradingCore();
  const { account } = core.store.getState();
  // Each login spreads the account taken at the start, so only accountId differs from one to the
  // next.
  const logIn = (accountId: string) =>
    act(() => core.store.applyStatePatch({ account: { ...account, accountId } }));
  // A is logged in before the render, so the dialog opens with A as its account.
  logIn('A');
  const onOpenChange = vi.fn();
  render(
    <CtpTradingContext value={core}>
      <InfoRateThresholdDialog open onOpenChange={onOpenChange} />
    </CtpTradingContext>,
  );
  // From A to a dash, back to A and to a dash again: none of these steps may ask the dialog to
  // close. Only B, another account, does.
  for (const accountId of ['-', 'A', '-']) logIn(accountId);
  expect(onOpenChange).not.toHaveBeenCalled();
  logIn('B');
  expect(onOpenChange).toHaveBeenCalledWith(false);
});
