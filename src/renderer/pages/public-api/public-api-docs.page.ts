import { BookOpen } from 'lucide-react';
import type { PageRecord } from '../../ground/records/page-record';

export default {
  id: 'public-api-docs',
  path: '/public-api/docs',
  label: '文档',
  description: 'REST / MQTT / MCP 接口文档与在线调试',
  icon: BookOpen,
  section: 'public-api',
  order: 2,
} satisfies PageRecord;
