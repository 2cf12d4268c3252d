import { type ReactNode, useId } from 'react';
import { RemainingTime } from '../../../ground/figures/RemainingTime';
import { ProductExpirationPrice } from '../../../shared/candles/view/ProductExpirationPrice';
import { ProductExpirationSelector, type ProductExpirationSelectorProps } from './ProductExpirationSelector';

interface Props extends Omit<ProductExpirationSelectorProps, 'compact'> {
  price?: number | null;
  preClose?: number;
  /** In place of the price, also when it is empty. */
  priceContent?: ReactNode;
  priceIndicatorId?: string;
  showProductSelector?: boolean;
  showExpirationRemainingTime?: boolean;
  trailingActions?: ReactNode;
}

/** One row: the product and its month, the price, and how long the month still trades. */
export function ProductExpirationHeader({
  price,
  preClose = 0,
  priceContent,
  priceIndicatorId,
  showProductSelector = true,
  showExpirationRemainingTime = false,
  trailingActions,
  ...selector
}: Props) {
  const { activeProfile, activeExpiration } = selector;
  const id = useId();
  const expDate = activeProfile?.availableExpirations.find(({ exp }) => exp === activeExpiration)?.expDate;
  const indicatorId =
    priceIndicatorId ?? `header-price:${id}:${activeProfile?.productUnd ?? ''}:${activeExpiration}`;
  return (
    <div className="@container shrink-0">
      <div className="flex h-8 items-center gap-2 px-2 text-xs">
        {showProductSelector && <ProductExpirationSelector {...selector} />}
        {priceContent === undefined ? (
          <ProductExpirationPrice price={price} preClose={preClose} priceIndicatorId={indicatorId} />
        ) : (
          priceContent
        )}
        {showExpirationRemainingTime && expDate && (
          <span className="whitespace-nowrap text-muted-foreground">
            <RemainingTime expiry={expDate} label="剩余" />
          </span>
        )}
        {trailingActions && <div className="ml-auto flex items-center gap-1">{trailingActions}</div>}
      </div>
    </div>
  );
}
