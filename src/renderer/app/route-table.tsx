/*
 * Builds the route table from the page and section records. The sign-in pages stand alone, product
 * pages and section redirects render within the app shell, and a location that nothing else
 * matches goes to the login page.
 */
import { Navigate, type RouteObject } from 'react-router';
import { lazyPage } from '../ground/navigation/lazy-page';
import { loadAppShell } from '../ground/navigation/load-app-shell';
import { loadLoginPage } from '../ground/navigation/load-login-page';
import { loadLoginTransitionPage } from '../ground/navigation/load-login-transition-page';
import { PAGE_VIEWS } from '../ground/navigation/page-views';
import { SIGN_IN_PATHS } from '../ground/navigation/paths';
import { findOpeningPage } from '../ground/navigation/product-pages';
import { SECTIONS, type SectionId } from '../ground/records/sections';
import market from '../pages/market/market.page';

const LoginPage = lazyPage(loadLoginPage, 'LoginPage');
const LoginTransitionPage = lazyPage(loadLoginTransitionPage, 'LoginTransitionPage');
const AppShell = lazyPage(loadAppShell, 'AppShell');

/**
 * Replacing the history entry keeps the way back open; otherwise going back would land on the
 * redirect and lead forward again.
 */
const redirect = (path: string, to: string): RouteObject => ({ path, element: <Navigate to={to} replace /> });

/**
 * The code is an optional segment, so "/chart/light" and "/chart/light/m2605" share one route.
 */
const pageRoutes = PAGE_VIEWS.map(
  ({ page, View }): RouteObject => ({
    path: page.code ? `${page.path}/:code?` : page.path,
    element: <View />,
  }),
);

function sectionRoutes(id: SectionId): RouteObject[] {
  const section = SECTIONS[id];
  const first = findOpeningPage(id);
  // Without a path of its own or a page to open, a section adds no route.
  return 'path' in section && first ? [redirect(section.path, first.path)] : [];
}

export const tarvikRoutes: RouteObject[] = [
  { path: SIGN_IN_PATHS.login, element: <LoginPage /> },
  { path: SIGN_IN_PATHS.loginTransition, element: <LoginTransitionPage /> },
  {
    element: <AppShell />,
    children: [
      redirect('/', market.path),
      ...pageRoutes,
      ...(Object.keys(SECTIONS) as SectionId[]).flatMap(sectionRoutes),
    ],
  },
  redirect('*', SIGN_IN_PATHS.login),
];
