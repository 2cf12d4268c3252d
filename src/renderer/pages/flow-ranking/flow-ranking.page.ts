/*
 * Describes the option ranking page to the app: its path, labels, icon and place in a section.
 */
import { ListOrdered } from 'lucide-react';
import type { PageRecord } from '../../ground/records/page-record';

export default {
  id: 'flow-ranking',
  path: '/flow/ranking',
  label: '期权排名',
  description: '大单期权排名，用于观察市场结构变化',
  icon: ListOrdered,
  section: 'flow',
  order: 1,
} satisfies PageRecord;
