export { DocumentTitle } from './DocumentTitle';
export {
  type PageNavigation,
  RouterProvider,
  useNavigation,
  usePathname,
  useSearchParams,
} from './navigation';
export {
  getGlobalOverseasMarketConfig,
  type OverseasMarketConfig,
  OverseasMarketConfigProvider,
  useOverseasMarketConfig,
} from './overseas-market-config';
export {
  getSharedPagesRuntime,
  type SharedPagesRuntime,
  SharedPagesRuntimeProvider,
  useSharedPagesRuntime,
} from './runtime';
export {
  type SidebarHeaderActionsHost,
  SidebarHeaderActionsHostProvider,
  useSidebarHeaderActionsHost,
} from './sidebar-header-actions';
export { createStoreFacade } from './store-facade';
