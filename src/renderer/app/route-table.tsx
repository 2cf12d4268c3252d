import { Navigate, type RouteObject } from 'react-router';
import { lazyPage } from '../ground/navigation/lazy-page';
import { loadAppShell } from '../ground/navigation/load-app-shell';
import { loadLoginPage } from '../ground/navigation/load-login-page';
import { loadLoginTransitionPage } from '../ground/navigation/load-login-transition-page';
import { lazyPageView } from '../ground/navigation/page-views';
import { PAGES } from '../ground/navigation/pages';
import { SIGN_IN_PATHS } from '../ground/navigation/paths';
import { findOpeningPage } from '../ground/navigation/product-pages';
import type { PageRecord } from '../ground/records/page-record';
import { SECTIONS, type SectionId } from '../ground/records/sections';
import market from '../pages/market/market.page';
import { UpcomingPage } from './UpcomingPage';

const LoginPage = lazyPage(loadLoginPage, 'LoginPage');
const LoginTransitionPage = lazyPage(loadLoginTransitionPage, 'LoginTransitionPage');
const AppShell = lazyPage(loadAppShell, 'AppShell');

const redirect = (path: string, to: string): RouteObject => ({ path, element: <Navigate to={to} replace /> });

function pageRoute(page: PageRecord): RouteObject {
  const View = lazyPageView(page);
  return {
    path: page.code ? `${page.path}/:code?` : page.path,
    element: View ? <View /> : <UpcomingPage page={page} />,
  };
}

function sectionRoutes(id: SectionId): RouteObject[] {
  const section = SECTIONS[id];
  const first = findOpeningPage(id);
  return 'path' in section && first ? [redirect(section.path, first.path)] : [];
}

export const tarvikRoutes: RouteObject[] = [
  { path: SIGN_IN_PATHS.login, element: <LoginPage /> },
  { path: SIGN_IN_PATHS.loginTransition, element: <LoginTransitionPage /> },
  {
    element: <AppShell />,
    children: [
      redirect('/', market.path),
      ...PAGES.map(pageRoute),
      ...(Object.keys(SECTIONS) as SectionId[]).flatMap(sectionRoutes),
    ],
  },
  redirect('*', SIGN_IN_PATHS.login),
];
