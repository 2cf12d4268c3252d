import { describe, expect, it } from 'vitest';
import { buildWatchlistSelectionPath, resolveWatchlistNavContext } from './watchlist-paths';

describe('where the watchlist leads', () => {
  it.each([
    ['/volatility/analysis/IF', 'AU', '202508', undefined, '/volatility/analysis/AU'],
    ['/workspace', 'IF', '202508', undefined, '/chart/light/IF2508'],
    ['/chart/light/AU2506', 'IF', '2508', 'mode=1', '/chart/light/IF2508?mode=1'],
    ['/gex/lens', 'IF', '', undefined, null],
    ['/gex/lens', '', '2508', undefined, null],
  ])('from %s to %s %s', (from, product, month, query, to) => {
    expect(buildWatchlistSelectionPath(from, product, month, query)).toBe(to);
  });

  it.each([
    ['/chart/light/', null, 'routeCode'],
    ['/gex/lens/IF2508', 'IF2508', 'routeCode'],
    ['/volatility/analysis/IF?x=1', 'IF', 'productUnd'],
    ['/chart/lightning/IF2508', null, 'routeCode'],
    ['/market', null, 'routeCode'],
  ])('reads %s', (path, currentCode, matchMode) => {
    expect(resolveWatchlistNavContext(path)).toEqual({ currentCode, matchMode });
  });
});
