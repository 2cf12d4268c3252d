import { Sparkles } from 'lucide-react';
import type { PageRecord } from '../../ground/records/page-record';

export default {
  id: 'strategy-optimizer',
  path: '/strategy/optimizer',
  label: '策略优选',
  description: '按收益与胜率筛选优选策略',
  icon: Sparkles,
  section: 'strategy',
  order: 2,
  code: 'STANDARD',
  followsWatchlist: true,
} satisfies PageRecord;
