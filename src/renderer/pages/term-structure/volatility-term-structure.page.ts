import { ChartLine } from 'lucide-react';
import type { PageRecord } from '../../ground/records/page-record';

export default {
  id: 'volatility-term-structure',
  path: '/volatility/vol-ts',
  label: '期限结构总览',
  description: '波动率期限结构全市场总览',
  icon: ChartLine,
  section: 'volatility',
  order: 4,
} satisfies PageRecord;
