import { EquityItem } from './equity-item';
import { OptionItem } from './option-item';

export function isOptionItem(item: unknown): item is OptionItem {
  return item instanceof OptionItem;
}

export function isEquityItem(item: unknown): item is EquityItem {
  return item instanceof EquityItem;
}
