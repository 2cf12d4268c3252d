import { KeyRound } from 'lucide-react';
import type { PageRecord } from '../../ground/records/page-record';

export default {
  id: 'public-api-console',
  path: '/public-api/console',
  label: '控制台',
  description: 'API Key、用量与调用明细',
  icon: KeyRound,
  section: 'public-api',
  order: 3,
} satisfies PageRecord;
