import { describe, expect, it } from 'vitest';
import { findBestMatchingChildPath, findProductPage, PRODUCT_PAGES } from './product-pages';

describe('the entry of a page', () => {
  it.each([
    ['/market', 'market'],
    ['/chart/advanced/m2605', 'light-chart'],
    ['/volatility/analysis/m2605', 'volatility'],
    ['/future/analysis/m2605', 'future'],
    ['/gex/lens', 'gex'],
    ['/gex/devlens', 'gex'],
    ['/gex/oi-panorama', 'future'],
    ['/gex/spreads', 'future'],
    ['/public-api/docs', 'public-api'],
    ['/workspace', undefined],
  ])('%s belongs to %s', (pathname, id) => {
    expect(findProductPage(pathname)?.id).toBe(id);
  });

  it('prefers the sub-page with the longest path', () => {
    const api = PRODUCT_PAGES.find((page) => page.id === 'public-api');
    expect(findBestMatchingChildPath(api?.children, '/public-api/docs')).toBe('/public-api/docs');
    expect(findBestMatchingChildPath(api?.children, '/public-api')).toBe('/public-api');
    expect(findBestMatchingChildPath(api?.children, '/market')).toBeUndefined();
  });

  it('lists the pages in the order of the sidebar', () => {
    const listing = PRODUCT_PAGES.map(({ id, path, children }) =>
      [id, path, ...(children ?? []).map((child) => child.id)].join(' '),
    );
    expect(listing).toEqual([
      'market /market',
      'light-chart /chart/light light-chart advanced-chart',
      'volatility /volatility volatility-analysis volatility-cloud volatility-overview volatility-term-structure',
      'strategy /strategy/builder strategy-builder strategy-optimizer',
      'future /future future-term-structure future-warehouse-receipt future-position-ranking gex-oi-panorama gex-spreads',
      'flow /flow flow-ranking option-flow',
      'gex /gex gex-lens gex-option-time-value gex-devlens',
      'public-api /public-api public-api-overview public-api-docs public-api-console',
    ]);
  });
});
