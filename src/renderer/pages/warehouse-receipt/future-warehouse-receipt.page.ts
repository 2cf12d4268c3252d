import { BaggageClaim } from 'lucide-react';
import type { PageRecord } from '../../ground/records/page-record';

export default {
  id: 'future-warehouse-receipt',
  path: '/future/warehouse-receipt',
  label: '仓单总览',
  description: '期货仓单全市场总览',
  icon: BaggageClaim,
  section: 'future',
  order: 2,
} satisfies PageRecord;
