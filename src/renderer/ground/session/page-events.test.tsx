// @vitest-environment happy-dom
import { act, cleanup, render } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { useAuthStore } from './auth-store';
import {
  gexSymbolContext,
  trackGexActivated,
  trackGexOiActivated,
  trackGexOiPageViewed,
  useProductPageViewed,
} from './page-events';

const sent: unknown[] = [];
vi.mock('@/analytics/product-events', () => ({
  dispatchAnalyticsEvent: (...event: unknown[]) => sent.push(event),
}));
afterEach(cleanup);

const Page = () => {
  useProductPageViewed(trackGexOiPageViewed);
  return null;
};

it('tells of every visit, and of the first action on each page, once somebody is signed in', () => {
  const visit = render(<Page />);
  trackGexOiActivated('playback');
  expect(sent).toEqual([]);

  act(() => useAuthStore.getState().setUser({ id: 1 }));
  visit.rerender(<Page />);
  trackGexOiActivated('view_mode');
  trackGexOiActivated('playback');
  trackGexActivated('chart_pref', gexSymbolContext('M:202509'));
  visit.unmount();
  render(<Page />);
  expect(sent).toEqual([
    ['gex_oi_page_viewed'],
    ['gex_oi_activated', { via: 'view_mode' }],
    ['gex_activated', { via: 'chart_pref', product_und: 'M', expiration: '202509' }],
    ['gex_oi_page_viewed'],
  ]);
});
