import { Rows3Icon } from 'lucide-react';
import { WidgetColumnMenuItems } from '@/components/column-config/WidgetColumnMenuItems';
import {
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
} from '@/ui/DropdownMenu';
import type { WidgetControlProps } from '../../../ground/desk/catalogue/widget-view';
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
      <DropdownMenuSub>
        <DropdownMenuSubTrigger>
          <Rows3Icon />
          分组
        </DropdownMenuSubTrigger>
        <DropdownMenuSubContent>
          <DropdownMenuRadioGroup
            value={readPositionRiskGroupingMode(config)}
            onValueChange={(positionRiskGrouping) => onConfigChange({ ...config, positionRiskGrouping })}
          >
            <DropdownMenuRadioItem value="product">按品种分组</DropdownMenuRadioItem>
            <DropdownMenuRadioItem value="none">不分组</DropdownMenuRadioItem>
          </DropdownMenuRadioGroup>
        </DropdownMenuSubContent>
      </DropdownMenuSub>
    }
  />
);
