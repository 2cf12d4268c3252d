import { Scale } from 'lucide-react';
import type { PageRecord } from '../../ground/records/page-record';

export default {
  id: 'gex-devlens',
  path: '/gex/devlens',
  label: '定价偏离',
  description: '期权市场价格与理论价格的偏离',
  icon: Scale,
  section: 'gex',
  order: 3,
} satisfies PageRecord;
