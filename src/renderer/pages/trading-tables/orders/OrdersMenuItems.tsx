/*
 * Connects the column menu to the view that the widget's config selects. The menu speaks of
 * columnOrder and hiddenColumnIds; a change is written back under the key names of the view's
 * column set, and the rest of the config is kept.
 */
import { WidgetColumnMenuItems } from '@/components/column-config/WidgetColumnMenuItems';
import type { WidgetControlProps } from '../../../ground/desk/catalogue/widget-view';
import { ORDER_COLUMN_SETS, readOrdersView } from './column-sets';

type Props = Pick<WidgetControlProps, 'config' | 'onConfigChange'>;

/** Which columns the table has that the widget shows at the moment. */
export function OrdersMenuItems({ config, onConfigChange }: Props) {
  // Read from the config on each render, so after a change of tab the menu works on the columns of
  // the new view.
  const set = ORDER_COLUMN_SETS[readOrdersView(config)];
  const arrangement = {
    columnOrder: set.getColumnOrder(config),
    hiddenColumnIds: set.getHiddenColumnIds(config),
  };
  return (
    <WidgetColumnMenuItems
      {...arrangement}
      items={set.items}
      fixedLeftId={set.fixedLeftId}
      fixedRightId={set.fixedRightId}
      config={arrangement}
      onConfigChange={({ columnOrder, hiddenColumnIds }) =>
        onConfigChange({
          ...config,
          [set.keys.columnOrder]: columnOrder,
          [set.keys.hiddenColumnIds]: hiddenColumnIds,
        })
      }
    />
  );
}
