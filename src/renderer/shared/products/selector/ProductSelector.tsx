import { useState } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import { ProductSelectorContent } from './ProductSelectorContent';
import { ProductSelectorTrigger } from './ProductSelectorTrigger';
import type { ProductSelectorProps } from './selector-props';

const NO_PROFILES: readonly ProductProfile[] = [];

/** Picks a product and its month. In the title bar of a widget: `WidgetProductSelector`. */
export function ProductSelector(props: ProductSelectorProps) {
  const { profiles = NO_PROFILES, onSelect, closeOnSelect = true, children } = props;
  const { selectedProductUnd, selectedExpiration, isActive, productOnly = false } = props;
  const [open, setOpen] = useState(false);
  const size = useWorkspaceStore((state) => state.productSelectorSize);
  const [draggedSize, setDraggedSize] = useState<typeof size | null>(null);
  const { width, listHeight } = draggedSize ?? size;

  return (
    <Popover open={open} onOpenChange={setOpen}>
      <PopoverTrigger asChild disabled={props.productDisabled}>
        {children ?? <ProductSelectorTrigger {...props} profiles={profiles} />}
      </PopoverTrigger>
      <PopoverContent
        align="start"
        className="overflow-hidden p-0"
        style={{ width }}
        // The search field takes the focus by itself.
        onOpenAutoFocus={(event) => event.preventDefault()}
      >
        <ProductSelectorContent
          profiles={profiles}
          choice={{ selectedProductUnd, selectedExpiration, isActive, productOnly }}
          listHeight={listHeight}
          onResize={setDraggedSize}
          onPick={(profile, expiration, byKey) => {
            if (productOnly) onSelect(profile);
            else if (expiration) onSelect(profile, expiration, byKey);
            else return;
            if (closeOnSelect) setOpen(false);
          }}
        />
      </PopoverContent>
    </Popover>
  );
}
