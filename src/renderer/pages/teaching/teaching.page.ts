import { BookOpenIcon } from 'lucide-react';
import type { PageRecord } from '../../ground/records/page-record';

export default {
  id: 'teaching',
  path: '/teaching',
  label: '教程',
  description: '产品功能的使用教程',
  icon: BookOpenIcon,
} satisfies PageRecord;
