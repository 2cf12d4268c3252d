export { Alert, AlertDescription, AlertTitle, alertVariants } from './Alert';
export { Badge, badgeVariants } from './Badge';
export { GaugeChart } from './charts/GaugeChart';
export {
  BASE_COLORS,
  colorWithAlphaHex,
  getColorWithOpacity,
  getCssVarColor,
  oklchStringToHex,
} from './colors';
export type { ColumnMenuItem } from './column-config/ColumnRow';
export {
  assembleColumnOrder,
  type ColumnConfigHelpers,
  type ColumnConfigSpec,
  createColumnConfigHelpers,
} from './column-config/column-config';
export { WidgetColumnMenuItems } from './column-config/WidgetColumnMenuItems';
export {
  applySplitResize,
  type ColumnSizing,
  EMPTY_COLUMN_SIZING,
  fitColumnSizingToWidth,
  getDataTableColumnWidthStyle,
} from './data-table/column-sizing';
export { DataTable, type DataTableProps } from './data-table/DataTable';
export type { DataTableVirtualization } from './data-table/DataTableBody';
export type { DataTableFooterRow } from './data-table/DataTableFooter';
export { type DataTablePage, DataTablePagination } from './data-table/DataTablePagination';
export type { RowMotionProps } from './data-table/DataTableRow';
export type {
  DataTableColumn,
  DataTableColumnMeta,
  DataTableExpanded,
  DataTablePinning,
  DataTableRecordRow,
  DataTableSorting,
} from './data-table/table-model';
export {
  DateTimePicker,
  type DateTimePickerProps,
  type DateTimeTriggerProps,
} from './date-time/DateTimePicker';
export { CornerBadge } from './decorative/CornerBadge';
export {
  type MoreMenu,
  type MoreMenuAction,
  MoreMenuContainer,
} from './decorative/MoreMenuContainer';
export { QuadrantBackground } from './decorative/QuadrantBackground';
export { SectorIcon } from './decorative/SectorIcon';
export { ShinyButton } from './decorative/ShinyButton';
export { SvgAccountSummaryPreview } from './decorative/SvgAccountSummaryPreview';
export { getSectorIconSrc, getTarvikSectorIconSrc } from './decorative/sector-icons';
export { TarvikLink } from './decorative/TarvikLink';
export { usePrefersReducedMotion } from './decorative/use-prefers-reduced-motion';
export { createExporter, type ExporterConfig, type SpreadsheetData } from './export/create-exporter';
export { createWorkbook } from './export/create-workbook';
export {
  type PanelOffset,
  type PanelPlacement,
  TARVIK_COMMAND_BAR_ID,
} from './floating-panel/panel-place';
export { useDraggablePanel } from './floating-panel/use-draggable-panel';
export { TooltipContents } from './help-texts';
export {
  FlowIcon,
  FormulaIcon,
  GexIcon,
  StrategyBuilderIcon,
  VolatilityIcon,
} from './icons/feature-icons';
export { IconifyIcon } from './icons/IconifyIcon';
export { MultiSelect, type MultiSelectProps } from './multi-select/MultiSelect';
export type { MultiSelectOption } from './multi-select/options';
export { type PillTabItem, PillTabs } from './navigation/PillTabs';
export { SidebarLayout } from './navigation/SidebarLayout';
export {
  DescriptiveNavItem,
  LinkNavItem,
  type NavigationItem,
  SidebarNavigation,
} from './navigation/SidebarNavigation';
export {
  NumberInput,
  type NumberInputProps,
  ORDER_QUANTITY_QUICK_VALUES,
} from './number-input/NumberInput';
export { EmptyDataState } from './query-state/EmptyDataState';
export { ErrorBanner } from './query-state/ErrorBanner';
export { ChartLoading, Loading } from './query-state/Loading';
export { DefaultErrorFallback, QueryStateBoundary } from './query-state/QueryStateBoundary';
export { RateLimitedState } from './query-state/RateLimitedState';
export { useCountdown } from './query-state/use-countdown';
export { BottomSheet } from './sheet/BottomSheet';
export { clampTipPosition, useClampedTipPosition } from './sheet/tip-position';
export {
  getKeyboardShortcutKeys,
  isApplePlatform,
  isTextEntryTarget,
  KEY_LABELS,
  KEYBOARD_SHORTCUTS,
  type KeyBinding,
  type KeyboardShortcut,
  type KeyboardShortcutId,
  matchesKeyboardShortcut,
} from './shortcuts/keyboard-shortcuts';
export { ShortcutKeys } from './shortcuts/ShortcutKeys';
export { TarvikToaster } from './toast/TarvikToaster';
export { Toaster } from './toast/Toaster';
export { toast } from './toast/toast';
export type { ToastOptions } from './toast/toast-queue';
export { ActionTip } from './values/ActionTip';
export { AutoResizeText } from './values/AutoResizeText';
export { NumberChangeIndicator } from './values/NumberChangeIndicator';
export { PriceWithChange } from './values/PriceWithChange';
export { WarningTips } from './values/WarningTips';
