import { WidgetColumnMenuItems } from '@/components/column-config/WidgetColumnMenuItems';
import type { WidgetControlProps } from '../../../ground/desk/catalogue/widget-view';
import { GroupingMenu } from '../shared/GroupingMenu';
import {
  POSITION_RISK_CUSTOMIZE_COLUMN_ITEMS,
  POSITION_RISK_FIXED_LEFT_COLUMN_ID,
  positionRiskColumnHelpers,
  readPositionRiskGroupingMode,
} from './risk-config';

type Props = Pick<WidgetControlProps, 'config' | 'onConfigChange'>;

export const PositionRiskMenuItems = ({ config, onConfigChange }: Props) => (
  <WidgetColumnMenuItems
    items={POSITION_RISK_CUSTOMIZE_COLUMN_ITEMS}
    fixedLeftId={POSITION_RISK_FIXED_LEFT_COLUMN_ID}
    columnOrder={positionRiskColumnHelpers.getColumnOrder(config)}
    hiddenColumnIds={positionRiskColumnHelpers.getHiddenColumnIds(config)}
    config={config}
    onConfigChange={onConfigChange}
    extraMenuItems={
      <GroupingMenu
        value={readPositionRiskGroupingMode(config)}
        onChange={(positionRiskGrouping) => onConfigChange({ ...config, positionRiskGrouping })}
      />
    }
  />
);
