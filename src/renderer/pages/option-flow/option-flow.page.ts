/*
 * Declares the record of this page; `satisfies` checks it against `PageRecord` but keeps its
 * inferred type.
 */
import { FlowIcon } from '../../ground/icons/feature-icons';
import type { PageRecord } from '../../ground/records/page-record';

export default {
  id: 'option-flow',
  path: '/flow/option-flow',
  label: '实时异动',
  description: '异动数据监控，用于观察市场动态变化',
  icon: FlowIcon,
  section: 'flow',
  order: 2,
} satisfies PageRecord;
