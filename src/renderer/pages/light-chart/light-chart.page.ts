import { ChartLine } from 'lucide-react';
import type { PageRecord } from '../../ground/records/page-record';

export default {
  id: 'light-chart',
  path: '/chart/light',
  label: '轻量版',
  description: '简洁高效，查看行情与期权数据',
  icon: ChartLine,
  section: 'light-chart',
  order: 1,
  code: 'STANDARD',
  followsWatchlist: true,
} satisfies PageRecord;
