// @vitest-environment happy-dom
import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { MarketRefreshControl } from './MarketRefreshControl';

afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

it.each([
  ['2026-03-18T18:00', 'COMEX', true],
  ['2026-03-18T18:00', 'SHFE', false],
  ['2026-03-21T04:00', 'COMEX', true],
  ['2026-03-23T05:00', 'COMEX', false],
])('at %s renews what is traded at %s: %s', (time, exchange, isOpen) => {
  vi.useFakeTimers({ now: Date.parse(`${time}:00+08:00`) });
  const profile = { exchange, hasNightTrading: false } as ProductProfile;
  render(<MarketRefreshControl profile={profile} onRefresh={async () => {}} />);
  expect(screen.queryByText('休市') === null).toBe(isOpen);
});
