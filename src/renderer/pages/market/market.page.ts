import { LayoutGrid } from 'lucide-react';
import type { PageRecord } from '../../ground/records/page-record';

export default {
  id: 'market',
  path: '/market',
  label: '市场',
  description: '全市场期货与期权品种的行情、涨跌与波动率概览',
  icon: LayoutGrid,
  order: 1,
} satisfies PageRecord;
