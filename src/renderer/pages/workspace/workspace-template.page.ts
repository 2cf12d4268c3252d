import { LayoutTemplate } from 'lucide-react';
import type { PageRecord } from '../../ground/records/page-record';

export default {
  id: 'workspace-template',
  path: '/workspace/template',
  label: '工作区模板',
  description: '编辑与保存工作区的布局模板',
  icon: LayoutTemplate,
} satisfies PageRecord;
