import { Navigate, type RouteObject } from 'react-router';
import market from '../market/market.page';
import { lazyPage } from './lazy-page';
import { loadAppShell } from './load-app-shell';
import { loadLoginPage } from './load-login-page';
import { loadLoginTransitionPage } from './load-login-transition-page';
import type { PageRecord } from './page-record';
import { lazyPageView } from './page-views';
import { PAGES } from './pages';
import { SIGN_IN_PATHS } from './paths';
import { findOpeningPage } from './product-pages';
import { SECTIONS, type SectionId } from './sections';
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
