import { cn } from '@/ui/cn';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';
import type { ExpiryCalendarItem, ExpiryCalendarProduct } from './expiry-days';

export const isSingleVariety = ({ products }: ExpiryCalendarItem) => products.length === 1;

/** One product, or all of an exchange; the products show as its tip. */
export const ExpiryChip = ({ item, label }: { item: ExpiryCalendarItem; label: string | undefined }) => (
  <Tooltip delayDuration={0}>
    <TooltipTrigger asChild>
      <span
        className={cn(
          'block w-full truncate rounded-sm px-1.5 text-2xs font-medium text-on-fill',
          isSingleVariety(item) ? 'bg-zent-green' : 'bg-(--expiry-group)',
        )}
      >
        {label}
      </span>
    </TooltipTrigger>
    <TooltipContent side="right">
      <ProductsList products={item.products} />
    </TooltipContent>
  </Tooltip>
);

export const ProductsList = ({ products }: { products: readonly ExpiryCalendarProduct[] }) => (
  <ul className="grid grid-cols-[auto_auto] gap-x-3">
    {products.map(({ prodUnd, exp, product_alias }) => (
      <li key={prodUnd + exp} className="contents">
        <span className="text-muted-foreground">
          {prodUnd}
          {exp.slice(-4)}
        </span>
        <span>{product_alias}</span>
      </li>
    ))}
  </ul>
);
