import { StrategyBuilderIcon } from '../../ground/icons/feature-icons';
import type { PageRecord } from '../../ground/records/page-record';

export default {
  id: 'strategy-builder',
  path: '/strategy/builder',
  label: '策略构建',
  description: '期权策略构建与历史复盘',
  icon: StrategyBuilderIcon,
  section: 'strategy',
  order: 1,
  code: 'STANDARD',
  followsWatchlist: true,
} satisfies PageRecord;
