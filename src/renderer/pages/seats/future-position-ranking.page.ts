import { ArrowDownWideNarrow } from 'lucide-react';
import type { PageRecord } from '../../ground/records/page-record';

export default {
  id: 'future-position-ranking',
  path: '/future/position-ranking',
  label: '席位持仓排名',
  description: '席位持仓数据页面',
  icon: ArrowDownWideNarrow,
  section: 'future',
  order: 3,
} satisfies PageRecord;
