import { Shapes } from 'lucide-react';
import type { PageRecord } from '../../ground/records/page-record';

export default {
  id: 'volatility-overview',
  path: '/volatility/overview',
  label: '曲面总览',
  description: '波动率曲面全市场总览',
  icon: Shapes,
  section: 'volatility',
  order: 3,
} satisfies PageRecord;
