import { useVirtualizer } from '@tanstack/react-virtual';
import { useRef } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { ProductVirtualRow } from './ProductVirtualRow';
import type { ProductChoice } from './product-choice';

export const PRODUCT_ROW_H = 74;
export const PRODUCT_ONLY_ROW_H = 40;

type ListProps = {
  profiles: readonly ProductProfile[];
  choice: ProductChoice;
  height: number;
  onPick: (profile: ProductProfile, expiration: string, byKey: boolean) => void;
  onPickFront: (profile: ProductProfile, byKey: boolean) => void;
};

export function ProductVirtualList({ profiles, choice, height, onPick, onPickFront }: ListProps) {
  const scroller = useRef<HTMLDivElement>(null);
  const virtualizer = useVirtualizer({
    count: profiles.length,
    getScrollElement: () => scroller.current,
    getItemKey: (index) => profiles[index]?.symbolId ?? index,
    estimateSize: () => (choice.productOnly ? PRODUCT_ONLY_ROW_H : PRODUCT_ROW_H),
    initialRect: { width: 0, height },
    overscan: 6,
  });
  return (
    <div ref={scroller} className="min-h-0 overflow-y-auto" style={{ height }}>
      {profiles.length === 0 && (
        <p className="py-8 text-center text-xs text-muted-foreground">未找到匹配标的</p>
      )}
      <div className="relative" style={{ height: virtualizer.getTotalSize() }}>
        {virtualizer.getVirtualItems().map(({ index, key, start, size }) => {
          const profile = profiles[index];
          return (
            profile && (
              <div key={key} className="absolute inset-x-0" style={{ top: start, height: size }}>
                <ProductVirtualRow
                  profile={profile}
                  choice={choice}
                  onPick={onPick}
                  onPickFront={onPickFront}
                />
              </div>
            )
          );
        })}
      </div>
    </div>
  );
}
