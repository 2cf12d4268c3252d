/*
 * Registers the page: its path, texts, icon and place within the 'gex' section.
 */
import { Hourglass } from 'lucide-react';
import type { PageRecord } from '../../ground/records/page-record';

export default {
  id: 'gex-option-time-value',
  path: '/gex/option-time-value',
  label: '期权时间价值',
  description: '各行权价与到期月的时间价值比较',
  icon: Hourglass,
  section: 'gex',
  order: 2,
} satisfies PageRecord;
