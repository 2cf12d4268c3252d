import { Grid3x3 } from 'lucide-react';
import type { PageRecord } from '../../ground/records/page-record';

export default {
  id: 'volatility-cloud',
  path: '/volatility/cloud',
  label: '波动率云图',
  description: '专业级波动率云图分析工具',
  icon: Grid3x3,
  section: 'volatility',
  order: 2,
} satisfies PageRecord;
