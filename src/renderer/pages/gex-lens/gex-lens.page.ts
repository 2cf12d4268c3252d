import { GexIcon } from '../../ground/icons/feature-icons';
import type { PageRecord } from '../../ground/records/page-record';

export default {
  id: 'gex-lens',
  path: '/gex/lens',
  label: 'GEX 透镜',
  description: '结合价格走势，查看估算的 Call墙、Put墙、Gamma 翻转及变化',
  icon: GexIcon,
  section: 'gex',
  order: 1,
  code: 'STANDARD',
  followsWatchlist: true,
} satisfies PageRecord;
