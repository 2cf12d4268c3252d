import { useState } from 'react';
import type { CatalogueExpiry } from '@/shared-core/instruments/expiry';
import type { OptionItem } from '@/strategy-core/strategy/option-item';
import { getLinkedQuantities } from './linked-quantities';
import { OptionCardModal } from './OptionCardModal';
import type { useSelectedItem } from './use-selected-item';

export interface OptionEdits {
  onOptionQuantityChange: (item: OptionItem, quantity: number) => void;
  onOptionBasisChange: (item: OptionItem, price: number) => void;
  onSwitchOptionType: (item: OptionItem) => void;
  /** The leg in its new month; none when it can't move there. */
  onOptionExpirationChange: (item: OptionItem, expirationDate: string) => OptionItem | undefined;
  onRemoveOption: (item: OptionItem) => void;
}

interface Props extends OptionEdits {
  openOptions: readonly OptionItem[];
  selection: ReturnType<typeof useSelectedItem<OptionItem>>;
  availableExpirations: readonly CatalogueExpiry[];
}

/** The card of the selected leg. It goes with the leg to another type and month. */
export function OptionCard({ openOptions, selection, availableExpirations, ...edits }: Props) {
  const [isLinked, setIsLinked] = useState(false);
  const { selected: item, card, follow, close } = selection;
  if (!item) return null;

  const changeQuantity = (quantity: number, isStep?: boolean) => {
    if (!isLinked || item.quantity === 0) {
      edits.onOptionQuantityChange(item, quantity);
      return;
    }
    const quantities = getLinkedQuantities(openOptions, item, quantity, isStep) ?? [];
    for (const [leg, lots] of quantities) edits.onOptionQuantityChange(leg, lots);
  };
  return (
    <OptionCardModal
      key={card}
      item={item}
      hasMultipleOptions={openOptions.length > 1}
      isLinked={isLinked && openOptions.length > 1}
      availableExpirations={availableExpirations}
      onToggleQuantityLink={() => setIsLinked(!isLinked)}
      onQuantityChange={changeQuantity}
      onBasisChange={(price) => edits.onOptionBasisChange(item, price)}
      onSwitchOptionType={() => {
        edits.onSwitchOptionType(item);
        follow(item);
      }}
      onOptionExpirationChange={(date) => {
        const moved = edits.onOptionExpirationChange(item, date);
        if (moved) follow(moved, [...openOptions.filter((other) => other !== item), moved]);
      }}
      onDelete={() => {
        edits.onRemoveOption(item);
        close();
      }}
      onClose={close}
    />
  );
}
