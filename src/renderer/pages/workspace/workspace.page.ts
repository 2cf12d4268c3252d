import { LayoutDashboard } from 'lucide-react';
import type { PageRecord } from '../../ground/records/page-record';

export default {
  id: 'workspace',
  path: '/workspace',
  label: '工作区',
  description: '自由组合行情、下单、持仓与分析组件的交易桌面',
  icon: LayoutDashboard,
} satisfies PageRecord;
