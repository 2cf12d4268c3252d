import type { ProductProfile } from '@/shared-core/products/product-profile';
import { ProductSelector } from '../../../shared/products/selector/ProductSelector';

export interface ProductExpirationSelectorProps {
  activeProfile: ProductProfile | undefined;
  activeExpiration: string;
  profiles: readonly ProductProfile[];
  selectionLabel?: string | undefined;
  onSelectProfile: (profile: ProductProfile, expiration: string) => void;
  productDisabled?: boolean | undefined;
  productHighlightKey?: string | null | undefined;
  compact?: boolean;
}

export function ProductExpirationSelector({
  activeProfile,
  activeExpiration,
  onSelectProfile,
  selectionLabel = '',
  productDisabled = false,
  productHighlightKey = null,
  compact = false,
  profiles,
}: ProductExpirationSelectorProps) {
  return (
    <ProductSelector
      profiles={profiles}
      selectionLabel={selectionLabel}
      compact={compact}
      productDisabled={productDisabled}
      productHighlightKey={productHighlightKey}
      triggerVariant="ghost"
      selectedProductUnd={activeProfile?.productUnd ?? ''}
      selectedExpiration={activeExpiration}
      onSelect={(profile, expiration = '') => onSelectProfile(profile, expiration)}
    />
  );
}
