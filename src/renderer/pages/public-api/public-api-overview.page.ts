import { LayoutGrid } from 'lucide-react';
import type { PageRecord } from '../../ground/records/page-record';

export default {
  id: 'public-api-overview',
  path: '/public-api',
  label: '总览',
  description: 'Public API 能力介绍与接入入口',
  icon: LayoutGrid,
  section: 'public-api',
  order: 1,
} satisfies PageRecord;
