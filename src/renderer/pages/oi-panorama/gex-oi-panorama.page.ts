/*
 * Describes the page as plain data: its route, label, icon and place within a section.
 */
import { Radar } from 'lucide-react';
import type { PageRecord } from '../../ground/records/page-record';

export default {
  id: 'gex-oi-panorama',
  path: '/gex/oi-panorama',
  label: '价仓四象限',
  description: '比较价格涨跌、持仓增减和持仓名义金额',
  icon: Radar,
  section: 'future',
  order: 4,
} satisfies PageRecord;
