/*
 * Joins the volatility chain's body and its own title-bar controls into one WidgetView. The menu
 * items are those of the option chain widget, so a change to them shows in both.
 */
import type { WidgetView } from '@/renderer/ground/desk/catalogue/widget-view';
import {
  VolatilityOptionChainEndHeaderActions,
  VolatilityOptionChainHeaderActions,
} from './smile/VolatilityOptionChainControls';
import { VolatilityOptionChainWidget } from './smile/VolatilityOptionChainWidget';
import { OptionChainMenuItems } from './widget/OptionChainControls';

export default {
  Body: VolatilityOptionChainWidget,
  HeaderActions: VolatilityOptionChainHeaderActions,
  headerActionsPlacement: 'center',
  HeaderEndActions: VolatilityOptionChainEndHeaderActions,
  MoreMenuItems: OptionChainMenuItems,
} satisfies WidgetView;
