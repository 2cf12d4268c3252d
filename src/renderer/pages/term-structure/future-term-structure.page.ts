import { ChartLine } from 'lucide-react';
import type { PageRecord } from '../../ground/records/page-record';

export default {
  id: 'future-term-structure',
  path: '/future/term-structure',
  label: '期限结构总览',
  description: '期货期限结构全市场总览',
  icon: ChartLine,
  section: 'future',
  order: 1,
} satisfies PageRecord;
