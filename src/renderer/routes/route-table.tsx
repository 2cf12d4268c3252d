import { Navigate, type RouteObject } from 'react-router';
import { AppShell, LoginPage, LoginTransitionPage, UpcomingPage } from './pages';
import { TARVIK_PATHS, type TarvikPath } from './paths';

const redirectTo = (path: TarvikPath) => <Navigate to={path} replace />;

/** A page that still has to be built: it says what it will be. */
const upcoming = (path: TarvikPath) => <UpcomingPage path={path} />;

/** A page that takes a product or contract code as the last part of its path, or none. */
const withCode = (path: TarvikPath) => `${path}/:code?`;

export const tarvikRoutes: RouteObject[] = [
  { path: TARVIK_PATHS.login, element: <LoginPage /> },
  { path: TARVIK_PATHS.loginTransition, element: <LoginTransitionPage /> },
  {
    element: <AppShell />,
    children: [
      { path: '/', element: redirectTo(TARVIK_PATHS.market) },
      { path: TARVIK_PATHS.workspace, element: upcoming(TARVIK_PATHS.workspace) },
      { path: TARVIK_PATHS.workspaceTemplate, element: upcoming(TARVIK_PATHS.workspaceTemplate) },
      { path: TARVIK_PATHS.market, element: upcoming(TARVIK_PATHS.market) },
      { path: withCode(TARVIK_PATHS.lightChart), element: upcoming(TARVIK_PATHS.lightChart) },
      { path: withCode(TARVIK_PATHS.advancedChart), element: upcoming(TARVIK_PATHS.advancedChart) },

      { path: TARVIK_PATHS.volatility, element: redirectTo(TARVIK_PATHS.volatilityAnalysis) },
      {
        path: withCode(TARVIK_PATHS.volatilityAnalysis),
        element: upcoming(TARVIK_PATHS.volatilityAnalysis),
      },
      { path: TARVIK_PATHS.volatilityCloud, element: upcoming(TARVIK_PATHS.volatilityCloud) },
      { path: TARVIK_PATHS.volatilityOverview, element: upcoming(TARVIK_PATHS.volatilityOverview) },
      {
        path: TARVIK_PATHS.volatilityTermStructure,
        element: upcoming(TARVIK_PATHS.volatilityTermStructure),
      },

      { path: withCode(TARVIK_PATHS.strategyBuilder), element: upcoming(TARVIK_PATHS.strategyBuilder) },
      { path: withCode(TARVIK_PATHS.strategyOptimizer), element: upcoming(TARVIK_PATHS.strategyOptimizer) },

      { path: TARVIK_PATHS.future, element: redirectTo(TARVIK_PATHS.futureAnalysis) },
      { path: withCode(TARVIK_PATHS.futureAnalysis), element: upcoming(TARVIK_PATHS.futureAnalysis) },
      {
        path: TARVIK_PATHS.futureWarehouseReceipt,
        element: upcoming(TARVIK_PATHS.futureWarehouseReceipt),
      },
      { path: TARVIK_PATHS.futureTermStructure, element: upcoming(TARVIK_PATHS.futureTermStructure) },
      { path: TARVIK_PATHS.futurePositionRanking, element: upcoming(TARVIK_PATHS.futurePositionRanking) },

      { path: TARVIK_PATHS.flow, element: redirectTo(TARVIK_PATHS.flowRanking) },
      { path: TARVIK_PATHS.flowRanking, element: upcoming(TARVIK_PATHS.flowRanking) },
      { path: TARVIK_PATHS.optionFlow, element: upcoming(TARVIK_PATHS.optionFlow) },

      { path: TARVIK_PATHS.gex, element: redirectTo(TARVIK_PATHS.gexLens) },
      { path: withCode(TARVIK_PATHS.gexLens), element: upcoming(TARVIK_PATHS.gexLens) },
      { path: TARVIK_PATHS.gexOiPanorama, element: upcoming(TARVIK_PATHS.gexOiPanorama) },
      { path: TARVIK_PATHS.gexDevlens, element: upcoming(TARVIK_PATHS.gexDevlens) },
      { path: TARVIK_PATHS.gexOptionTimeValue, element: upcoming(TARVIK_PATHS.gexOptionTimeValue) },
      { path: TARVIK_PATHS.gexSpreads, element: upcoming(TARVIK_PATHS.gexSpreads) },

      { path: TARVIK_PATHS.teaching, element: upcoming(TARVIK_PATHS.teaching) },
      { path: TARVIK_PATHS.publicApi, element: upcoming(TARVIK_PATHS.publicApi) },
      { path: TARVIK_PATHS.publicApiDocs, element: upcoming(TARVIK_PATHS.publicApiDocs) },
      { path: TARVIK_PATHS.publicApiConsole, element: upcoming(TARVIK_PATHS.publicApiConsole) },
    ],
  },
  { path: '*', element: redirectTo(TARVIK_PATHS.login) },
];
