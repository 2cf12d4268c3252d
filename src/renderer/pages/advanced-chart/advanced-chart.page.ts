import { ChartNoAxesColumnIncreasing } from 'lucide-react';
import type { PageRecord } from '../../ground/records/page-record';

export default {
  id: 'advanced-chart',
  path: '/chart/advanced',
  label: '高级版',
  description: '高级图表与技术分析',
  icon: ChartNoAxesColumnIncreasing,
  section: 'light-chart',
  order: 2,
  code: 'STANDARD',
  followsWatchlist: true,
} satisfies PageRecord;
