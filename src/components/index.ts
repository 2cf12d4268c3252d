export { Alert, AlertDescription, AlertTitle, alertVariants } from './Alert';
export { Badge, badgeVariants } from './Badge';
export {
  FlowIcon,
  FormulaIcon,
  GexIcon,
  StrategyBuilderIcon,
  VolatilityIcon,
} from './icons/feature-icons';
export { IconifyIcon } from './icons/IconifyIcon';
export { type PillTabItem, PillTabs } from './navigation/PillTabs';
export { SidebarLayout } from './navigation/SidebarLayout';
export {
  DescriptiveNavItem,
  LinkNavItem,
  type NavigationItem,
  SidebarNavigation,
} from './navigation/SidebarNavigation';
export { TarvikToaster } from './toast/TarvikToaster';
export { Toaster } from './toast/Toaster';
export { toast } from './toast/toast';
export type { ToastOptions } from './toast/toast-queue';
