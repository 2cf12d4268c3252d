import { formatYYMM } from '@/shared-core/instruments/expiry';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { cn } from '@/ui/cn';
import { isSecondHalf } from '@/ui/double-click';
import { SectorIcon } from '../../../ground/icons/SectorIcon';
import { isMonthSelected, isProductSelected, type ProductChoice } from './product-choice';

type RowProps = {
  profile: ProductProfile;
  choice: ProductChoice;
  onPick: (profile: ProductProfile, expiration: string, byKey: boolean) => void;
  onPickFront: (profile: ProductProfile, byKey: boolean) => void;
};

/** A click that a key has made has no count. */
const isByKey = ({ detail }: { detail: number }) => detail === 0;

/** A product, and below it the months that can be chosen of it. */
export function ProductVirtualRow({ profile, choice, onPick, onPickFront }: RowProps) {
  const { availableExpirations, frontMonthExp } = profile;
  const isSelected = isProductSelected(profile, choice);
  return (
    <div className="flex h-full flex-col justify-center gap-1 border-b border-line px-2">
      <button
        type="button"
        aria-pressed={isSelected}
        disabled={!choice.productOnly && availableExpirations.length === 0}
        className={cn(
          'flex h-7 w-full items-center gap-2 rounded-sm px-1.5 text-left text-xs hover:bg-accent disabled:pointer-events-none disabled:opacity-45',
          isSelected && 'font-semibold text-primary-ink',
        )}
        onClick={(event) => isSecondHalf(event) || onPickFront(profile, isByKey(event))}
      >
        <SectorIcon sector={profile.sector} size={14} alt="" />
        <span className="truncate">{profile.productAlias}</span>
        <span className="font-normal text-muted-foreground">{profile.productUnd.toUpperCase()}</span>
      </button>
      {!choice.productOnly && (
        <div className="flex gap-1 overflow-x-auto overflow-y-hidden px-1.5 [scrollbar-width:none]">
          {availableExpirations.map(({ exp }) => {
            const isChosen = isMonthSelected(profile, exp, choice);
            return (
              <button
                key={exp}
                type="button"
                aria-pressed={isChosen}
                className={cn(
                  'flex h-6 shrink-0 items-center gap-1 rounded-sm border px-1.5 text-2xs tabular-nums transition-colors',
                  isChosen
                    ? 'border-primary-ink/50 bg-primary-soft font-semibold text-primary-ink'
                    : 'bg-accent hover:border-primary-ink',
                )}
                onClick={(event) => isSecondHalf(event) || onPick(profile, exp, isByKey(event))}
              >
                {formatYYMM(exp)}
                {exp === frontMonthExp && <span className="text-primary-ink">主</span>}
              </button>
            );
          })}
        </div>
      )}
    </div>
  );
}
