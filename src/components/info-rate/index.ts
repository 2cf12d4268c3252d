export {
  DEFAULT_INFORATE_COLUMN_ORDER,
  getInfoRateColumnOrder,
  getInfoRateHiddenColumnIds,
  INFORATE_CUSTOMIZE_COLUMN_ITEMS,
  INFORATE_FIXED_LEFT_COLUMN_ID,
  INFORATE_FIXED_VISIBLE_IDS,
  type InfoRateRow,
  infoRateColumnHelpers,
  infoRateColumns,
  OTR_HIGH,
  OTR_MEDIUM,
  otrStyle,
} from './info-rate-columns';
export {
  formatThresholdFailures,
  isSelectPortalTarget,
  keyOf,
  makeDraftId,
  THRESHOLD_INDICATORS,
  UI_INDICATORS,
} from './threshold-rules';
