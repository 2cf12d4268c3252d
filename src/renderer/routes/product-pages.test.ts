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
});
