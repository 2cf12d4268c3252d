import { type ComponentType, type LazyExoticComponent, lazy } from 'react';
import { loadAppShell } from './load-app-shell';
import { loadLoginTransitionPage } from './load-login-transition-page';

/** A page whose code is loaded when it is first shown. */
function lazyPage<Name extends string, Props = object>(
  load: () => Promise<Record<Name, ComponentType<Props>>>,
  name: Name,
): LazyExoticComponent<ComponentType<Props>> {
  return lazy(async () => ({ default: (await load())[name] }));
}

export const LoginPage = lazyPage(() => import('../account/login/LoginPage'), 'LoginPage');
export const LoginTransitionPage = lazyPage(loadLoginTransitionPage, 'LoginTransitionPage');
export const AppShell = lazyPage(loadAppShell, 'AppShell');
export const UpcomingPage = lazyPage(() => import('./UpcomingPage'), 'UpcomingPage');
