/*
 * Binds the option chain's body, its title-bar controls and its menu items into one WidgetView,
 * with the main header actions placed in the centre.
 */
import type { WidgetView } from '@/renderer/ground/desk/catalogue/widget-view';
import {
  OptionChainEndHeaderActions,
  OptionChainHeaderActions,
  OptionChainMenuItems,
} from './widget/OptionChainControls';
import { OptionChainWidget } from './widget/OptionChainWidget';

export default {
  Body: OptionChainWidget,
  HeaderActions: OptionChainHeaderActions,
  headerActionsPlacement: 'center',
  HeaderEndActions: OptionChainEndHeaderActions,
  MoreMenuItems: OptionChainMenuItems,
} satisfies WidgetView;
