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
      <DropdownMenuSub>
        <DropdownMenuSubTrigger>
          <Rows3Icon />
          分组
        </DropdownMenuSubTrigger>
        <DropdownMenuSubContent>
          <DropdownMenuRadioGroup
            value={readPositionGrouping(config)}
            onValueChange={(positionGrouping) => onConfigChange({ ...config, positionGrouping })}
          >
            <DropdownMenuRadioItem value="product">按品种分组</DropdownMenuRadioItem>
            <DropdownMenuRadioItem value="none">不分组</DropdownMenuRadioItem>
          </DropdownMenuRadioGroup>
        </DropdownMenuSubContent>
      </DropdownMenuSub>
    }
  />
);
