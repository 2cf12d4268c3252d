import { WidgetColumnMenuItems } from '@/components/column-config/WidgetColumnMenuItems';
import type { WidgetControlProps } from '../../../ground/desk/catalogue/widget-view';
import {
  getInfoRateColumnOrder,
  getInfoRateHiddenColumnIds,
  INFORATE_CUSTOMIZE_COLUMN_ITEMS,
  INFORATE_FIXED_LEFT_COLUMN_ID,
} from './info-rate-columns';

type Props = Pick<WidgetControlProps, 'config' | 'onConfigChange'>;

export const InfoRateMenuItems = ({ config, onConfigChange }: Props) => (
  <WidgetColumnMenuItems
    items={INFORATE_CUSTOMIZE_COLUMN_ITEMS}
    fixedLeftId={INFORATE_FIXED_LEFT_COLUMN_ID}
    columnOrder={getInfoRateColumnOrder(config)}
    hiddenColumnIds={getInfoRateHiddenColumnIds(config)}
    config={config}
    onConfigChange={onConfigChange}
  />
);
