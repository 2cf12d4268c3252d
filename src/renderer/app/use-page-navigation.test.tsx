// @vitest-environment happy-dom
import { renderHook } from '@testing-library/react';
import { HashRouter } from 'react-router';
import { expect, it } from 'vitest';
import { usePageNavigation } from './use-page-navigation';

it.each([
  { completes: 'its own address', to: '/chart/light/M2609', at: '#/market' },
  { completes: 'a sign-out', to: '/login', at: '#/login' },
])('stays with the page that was asked for last when the one before completes $completes', ({ to, at }) => {
  location.hash = '#/chart/light';
  const { result } = renderHook(() => usePageNavigation(), { wrapper: HashRouter });
  const { navigation } = result.current;
  // The next page is not drawn yet.
  history.pushState(null, '', '#/market');
  navigation.replace(to);
  expect(location.hash).toBe(at);
});
