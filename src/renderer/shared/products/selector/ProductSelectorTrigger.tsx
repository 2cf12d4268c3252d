import './product-selector.css';
import { ChevronDownIcon } from 'lucide-react';
import { type ComponentProps, useEffect, useState } from 'react';
import { usePrefersReducedMotion } from '@/components/decorative/use-prefers-reduced-motion';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { SectorIcon } from '../../../ground/icons/SectorIcon';
import type { ProductSelectorProps } from './selector-props';

type TriggerProps = Omit<ProductSelectorProps, 'onSelect' | 'children'> &
  Omit<ComponentProps<'button'>, 'onSelect'> & { profiles: readonly ProductProfile[] };

const FLASH_MS = 900;

/** The product that is chosen now. */
export function ProductSelectorTrigger({
  profiles,
  selectedProductUnd,
  selectedExpiration,
  isActive: _isActive,
  productOnly = false,
  closeOnSelect: _closeOnSelect,
  selectionLabel,
  compact = false,
  triggerClassName,
  triggerVariant = 'outline',
  triggerSize = 'sm',
  productDisabled = false,
  productHighlightKey,
  className,
  ...button
}: TriggerProps) {
  const profile = profiles.find(({ productUnd }) => productUnd === selectedProductUnd);
  const month = productOnly ? '' : formatYYMM(selectedExpiration ?? '');
  const label = selectionLabel?.trim() || (profile && [profile.productAlias, month].join(' ').trim());
  return (
    <Button
      {...button}
      variant={triggerVariant}
      size={compact ? 'mini' : triggerSize}
      disabled={productDisabled}
      className={cn(
        'relative min-w-0 justify-start',
        compact && 'product-trigger-compact shrink',
        triggerClassName,
      )}
    >
      <Highlight highlightKey={productHighlightKey ?? ''} />
      <SectorIcon sector={profile?.sector} size={compact ? 12 : 14} alt="" />
      <span className="truncate">{label || '选择标的'}</span>
      {profile && (
        <span className="text-muted-foreground @max-[22rem]/titlebar:hidden">{profile.productUnd}</span>
      )}
      <ChevronDownIcon className="ml-auto size-3 text-muted-foreground" />
    </Button>
  );
}

/** Shows that the product was changed from elsewhere. What stood when the trigger appeared is no news. */
function Highlight({ highlightKey }: { highlightKey: string }) {
  const [firstKey] = useState(highlightKey);
  if (highlightKey === '' || highlightKey === firstKey) return null;
  return <Flash key={highlightKey} />;
}

function Flash() {
  const reducedMotion = usePrefersReducedMotion();
  const [isOver, setIsOver] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsOver(true), FLASH_MS);
    return () => clearTimeout(timer);
  }, []);
  if (isOver) return null;
  return (
    <span aria-hidden="true" className={reducedMotion ? 'product-highlight-steady' : 'product-highlight'} />
  );
}
