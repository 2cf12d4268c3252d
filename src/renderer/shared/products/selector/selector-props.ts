import type { ReactNode } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import type { ButtonProps } from '@/ui/Button';
import type { ProductChoice } from './product-choice';

export type ProductSelectorProps = Partial<ProductChoice> & {
  profiles?: readonly ProductProfile[];
  /** Gets the product and its month, or no month where only products are chosen, and whether a key has chosen them. */
  onSelect: (profile: ProductProfile, expiration?: string, byKey?: boolean) => void;
  /** False lets several be chosen in a row. */
  closeOnSelect?: boolean;
  /** Shown on the trigger in place of the selected product. */
  selectionLabel?: string;
  /** One small line, for title bars. */
  compact?: boolean;
  triggerClassName?: string;
  triggerVariant?: ButtonProps['variant'];
  triggerSize?: ButtonProps['size'];
  productDisabled?: boolean;
  /** The trigger lights up for a moment whenever this changes to another text. */
  productHighlightKey?: string | null;
  /** A trigger of the caller's own. */
  children?: ReactNode;
};
