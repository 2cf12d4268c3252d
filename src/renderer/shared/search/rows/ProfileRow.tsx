import { memo } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { cn } from '@/ui/cn';
import { buildMonthChipModel } from '../month-chip';
import { getDefaultExpiration, toWatchlistTarget } from '../watch-identity';
import { useSymbolFilterWatchlist } from '../watchlist-actions';
import { MonthChip } from './MonthChip';
import { MonthWatchChip } from './MonthWatchChip';
import { rowLook } from './row-looks';
import { SearchResultRowShell } from './SearchResultRowShell';

type ProfileRowProps = {
  profile: ProductProfile;
  /** Without it the months are followed instead of chosen. */
  onSelect?: (productUnd: string, expiration: string) => void;
  isMobile: boolean;
  isActive: boolean;
  commandValue?: string;
  selectedExpiration?: string;
  /** False for a row far outside the window: its place is kept, its months are not drawn. */
  renderContent?: boolean;
};

/** A product with the months that it is traded for. */
export const ProfileRow = memo(function ProfileRow(props: ProfileRowProps) {
  const {
    profile,
    onSelect,
    isMobile,
    isActive,
    commandValue,
    selectedExpiration,
    renderContent = true,
  } = props;
  const { productUnd, productAlias } = profile;
  const defaultMonth = getDefaultExpiration(profile);
  const chosenMonth = selectedExpiration ?? defaultMonth;
  const chooseRow = () => {
    if (chosenMonth) onSelect?.(productUnd, chosenMonth);
  };
  return (
    <SearchResultRowShell
      commandValue={commandValue}
      label={`${productAlias} ${productUnd}`}
      onSelect={onSelect && chooseRow}
      className={cn(
        commandValue ? 'gap-3 px-2.5 py-1.5' : rowLook(isActive),
        isMobile && 'flex-col items-start gap-2',
        !renderContent && 'h-full',
      )}
    >
      {renderContent && (
        <>
          <span className="flex w-32 shrink-0 items-baseline gap-1.5">
            <span title={productAlias} className="truncate text-sm font-semibold">
              {productAlias}
            </span>
            <span className="text-2xs text-muted-foreground">{productUnd}</span>
          </span>
          <Months {...props} defaultMonth={defaultMonth} />
        </>
      )}
    </SearchResultRowShell>
  );
});

type MonthsProps = ProfileRowProps & { defaultMonth: string };

function Months({
  profile,
  onSelect,
  isMobile,
  commandValue,
  selectedExpiration,
  defaultMonth,
}: MonthsProps) {
  const { watchedSymbols, loadingItems, toggleWatchlistItem } = useSymbolFilterWatchlist();
  return (
    <span className="flex min-w-0 flex-wrap gap-1.5">
      {profile.availableExpirations.map(({ exp }) => {
        const month = buildMonthChipModel(profile, exp, defaultMonth, watchedSymbols, loadingItems);
        const toggle = (event: { stopPropagation(): void }) => {
          event.stopPropagation();
          void toggleWatchlistItem(toWatchlistTarget(profile), exp, month.watchMode);
        };
        return onSelect ? (
          <MonthChip
            key={exp}
            month={month}
            isSelected={exp === selectedExpiration}
            opensByDefault={!selectedExpiration && month.isFront}
            onChoose={() => onSelect(profile.productUnd, exp)}
            onToggle={toggle}
            isMobile={isMobile}
            embedded={commandValue !== undefined}
          />
        ) : (
          <MonthWatchChip key={exp} {...month} onToggle={toggle} isMobile={isMobile} />
        );
      })}
    </span>
  );
}
