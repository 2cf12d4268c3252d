/*
 * Draws the column entries of the trades widget's menu. Order and hidden columns are derived from
 * config on each render and nothing is kept here, so a change shows only once the owner passes a
 * new config.
 */
import { WidgetColumnMenuItems } from '@/components/column-config/WidgetColumnMenuItems';
import type { WidgetControlProps } from '../../../ground/desk/catalogue/widget-view';
import {
  TRADES_CUSTOMIZE_COLUMN_ITEMS,
  TRADES_FIXED_LEFT_COLUMN_ID,
  tradesColumnHelpers,
} from './trade-columns';

type Props = Pick<WidgetControlProps, 'config' | 'onConfigChange'>;

export const TradesMenuItems = ({ config, onConfigChange }: Props) => (
  <WidgetColumnMenuItems
    items={TRADES_CUSTOMIZE_COLUMN_ITEMS}
    fixedLeftId={TRADES_FIXED_LEFT_COLUMN_ID}
    columnOrder={tradesColumnHelpers.getColumnOrder(config)}
    hiddenColumnIds={tradesColumnHelpers.getHiddenColumnIds(config)}
    config={config}
    onConfigChange={onConfigChange}
  />
);
