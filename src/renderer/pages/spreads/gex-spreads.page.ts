import { Binoculars } from 'lucide-react';
import type { PageRecord } from '../../ground/records/page-record';

export default {
  id: 'gex-spreads',
  path: '/gex/spreads',
  label: '期货价差历史',
  description: '比较同品种跨月、跨品种同月价差及历史同期位置',
  icon: Binoculars,
  section: 'future',
  order: 5,
} satisfies PageRecord;
