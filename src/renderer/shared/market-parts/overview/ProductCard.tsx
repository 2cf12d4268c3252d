import type { ReactNode } from 'react';
import { CornerBadge } from '@/components/decorative/CornerBadge';
import { TarvikLink } from '@/components/decorative/TarvikLink';
import { OverflowTooltip } from '@/components/values/OverflowTooltip';
import { cn } from '@/ui/cn';

interface Props {
  name: string;
  productUnd: string;
  /** Makes the name a link. */
  href?: string;
  /** Traded abroad, which the card marks. */
  isOverseas: boolean;
  /** Beside the name. */
  figures?: ReactNode;
  /** Something else is on its way into the card. */
  isBusy?: boolean;
  children: ReactNode;
}

/** One product on a page that has a card for each. */
export const ProductCard = ({ name, productUnd, href, isOverseas, figures, isBusy, children }: Props) => (
  <article
    aria-busy={isBusy}
    className={cn(
      'flex min-w-0 flex-col gap-1.5 rounded-lg border bg-card p-2.5',
      isOverseas && 'border-chart-5/50',
    )}
  >
    <header className="flex items-baseline justify-between gap-3">
      <CornerBadge label={isOverseas && '外'} className="min-w-0" offsetX={8} offsetY={2}>
        <OverflowTooltip content={name}>
          <span data-overflow-target="" className="block truncate">
            {href ? (
              <TarvikLink href={href} className="font-semibold text-primary-ink hover:underline">
                {name}
              </TarvikLink>
            ) : (
              <span className="font-semibold text-primary-ink">{name}</span>
            )}{' '}
            <span className="text-2xs text-muted-foreground">({productUnd})</span>
          </span>
        </OverflowTooltip>
      </CornerBadge>
      {figures}
    </header>
    {children}
  </article>
);
