/*
 * Describes the page to the application; its path and code format also serve to build and read the
 * product addresses.
 */
import { ChartSpline } from 'lucide-react';
import type { PageRecord } from '../../ground/records/page-record';

export default {
  id: 'future-analysis',
  path: '/future/analysis',
  label: '期货分析',
  description: '单个期货品种的走势、持仓与期限结构',
  icon: ChartSpline,
  section: 'future',
  code: 'PRODUCT_ONLY',
  opensSection: true,
  followsWatchlist: true,
} satisfies PageRecord;
