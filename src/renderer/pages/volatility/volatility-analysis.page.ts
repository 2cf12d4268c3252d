/*
 * Registers the volatility surface page; the page's view reads `path` from here for its redirect,
 * so both stay in step.
 */
import { VolatilityIcon } from '../../ground/icons/feature-icons';
import type { PageRecord } from '../../ground/records/page-record';

export default {
  id: 'volatility-analysis',
  path: '/volatility/analysis',
  label: '波动率曲面',
  description: '波动率曲面分析工具',
  icon: VolatilityIcon,
  section: 'volatility',
  order: 1,
  code: 'PRODUCT_ONLY',
  followsWatchlist: true,
} satisfies PageRecord;
