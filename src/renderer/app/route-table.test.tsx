/*
 * Checks the route table without rendering it: each location goes through the router's own
 * matching, and the resulting route is read for its path and redirect target.
 */
import { matchRoutes } from 'react-router';
import { describe, expect, it } from 'vitest';
import { PAGES } from '../ground/navigation/pages';
import { tarvikRoutes } from './route-table';

/** The path of the route that a location ends at, and the target when that is a redirect. */
function resolve(location: string) {
  // Matches run from the outermost route inward, so the last one is the page and not the shell
  // around it.
  const route = matchRoutes(tarvikRoutes, location)?.at(-1)?.route;
  const element = route?.element as { props: { to?: string } } | undefined;
  return { path: route?.path, redirect: element?.props.to };
}

describe('the route table', () => {
  it.each([
    ['/', '/market'],
    ['/volatility', '/volatility/analysis'],
    ['/future', '/future/analysis'],
    ['/flow', '/flow/ranking'],
    ['/gex', '/gex/lens'],
    ['/strategy', '/login'],
    ['/chart', '/login'],
    ['/chart/light/m2605/more', '/login'],
  ])('sends %s to %s', (from, to) => {
    expect(resolve(from).redirect).toBe(to);
  });

  it('shows a chart with and without a code', () => {
    expect(resolve('/chart/light').path).toBe('/chart/light/:code?');
    expect(resolve('/chart/light/m2605').path).toBe('/chart/light/:code?');
    expect(resolve('/workspace?detachedTabId=1').path).toBe('/workspace');
  });

  it('has a route of its own for every page', () => {
    // The optional suffix admits pages that take a code: "/chart/light" ends at
    // "/chart/light/:code?".
    for (const { path } of PAGES) expect(resolve(path).path).toMatch(new RegExp(`^${path}(/:code\\?)?$`));
  });
});
