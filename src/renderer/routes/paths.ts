/** Every route of the windows. Navigation names a path through this table and spells none itself. */
export const TARVIK_PATHS = {
  login: '/login',
  loginTransition: '/login-transition',
  workspace: '/workspace',
  workspaceTemplate: '/workspace/template',
  market: '/market',
  lightChart: '/chart/light',
  advancedChart: '/chart/advanced',
  volatility: '/volatility',
  volatilityAnalysis: '/volatility/analysis',
  volatilityCloud: '/volatility/cloud',
  volatilityOverview: '/volatility/overview',
  volatilityTermStructure: '/volatility/vol-ts',
  strategyBuilder: '/strategy/builder',
  strategyOptimizer: '/strategy/optimizer',
  future: '/future',
  futureAnalysis: '/future/analysis',
  futureWarehouseReceipt: '/future/warehouse-receipt',
  futurePositionRanking: '/future/position-ranking',
  futureTermStructure: '/future/term-structure',
  flow: '/flow',
  flowRanking: '/flow/ranking',
  optionFlow: '/flow/option-flow',
  gex: '/gex',
  gexLens: '/gex/lens',
  gexOiPanorama: '/gex/oi-panorama',
  gexDevlens: '/gex/devlens',
  gexOptionTimeValue: '/gex/option-time-value',
  gexSpreads: '/gex/spreads',
  teaching: '/teaching',
  publicApi: '/public-api',
  publicApiDocs: '/public-api/docs',
  publicApiConsole: '/public-api/console',
} as const;

export type TarvikPath = (typeof TARVIK_PATHS)[keyof typeof TARVIK_PATHS];

/** Whether `pathname` is `path` or lies below it. */
export function isPathWithin(pathname: string, path: string): boolean {
  return pathname === path || pathname.startsWith(`${path}/`);
}

/** Whether this window shows the login route, for code outside the component tree. */
export function isLoginRoute(): boolean {
  if (typeof window === 'undefined') return false;
  const pathname = window.location.hash.slice(1).split('?')[0] ?? '';
  return isPathWithin(pathname, TARVIK_PATHS.login);
}
