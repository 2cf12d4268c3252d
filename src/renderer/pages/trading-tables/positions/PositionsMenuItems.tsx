import { WidgetColumnMenuItems } from '@/components/column-config/WidgetColumnMenuItems';
import type { WidgetControlProps } from '../../../ground/desk/catalogue/widget-view';
import { GroupingMenu } from '../shared/GroupingMenu';
import {
  POSITION_COLUMN_ITEMS,
  POSITION_FIXED_LEFT_ID,
  POSITION_FIXED_RIGHT_ID,
  positionColumnHelpers,
  readPositionGrouping,
} from './position-column-config';

type Props = Pick<WidgetControlProps, 'config' | 'onConfigChange'>;

export const PositionsMenuItems = ({ config, onConfigChange }: Props) => (
  <WidgetColumnMenuItems
    items={POSITION_COLUMN_ITEMS}
    fixedLeftId={POSITION_FIXED_LEFT_ID}
    fixedRightId={POSITION_FIXED_RIGHT_ID}
    columnOrder={positionColumnHelpers.getColumnOrder(config)}
    hiddenColumnIds={positionColumnHelpers.getHiddenColumnIds(config)}
    config={config}
    onConfigChange={onConfigChange}
    extraMenuItems={
      <GroupingMenu
        value={readPositionGrouping(config)}
        onChange={(positionGrouping) => onConfigChange({ ...config, positionGrouping })}
      />
    }
  />
);
