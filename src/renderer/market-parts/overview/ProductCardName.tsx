/*
 * Shows a product's name with `productUnd` in brackets, cut off when too long, with the name as
 * tooltip content. Overseas products are given the 外 corner label; for others the label is
 * `false`.
 */
import { CornerBadge } from '@/components/decorative/CornerBadge';
import { OverflowTooltip } from '@/components/values/OverflowTooltip';

interface Props {
  name: string;
  productUnd: string;
  isOverseas: boolean;
}

export const ProductCardName = ({ name, productUnd, isOverseas }: Props) => (
  <CornerBadge label={isOverseas && '外'} className="min-w-0" offsetX={8} offsetY={2}>
    <OverflowTooltip content={name}>
      <span data-overflow-target="" className="block truncate">
        <span className="font-semibold text-primary-ink">{name}</span>{' '}
        <span className="text-2xs text-muted-foreground">({productUnd})</span>
      </span>
    </OverflowTooltip>
  </CornerBadge>
);
