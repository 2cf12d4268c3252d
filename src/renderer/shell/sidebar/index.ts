export { PageNavigationSidebar } from './PageNavigationSidebar';
