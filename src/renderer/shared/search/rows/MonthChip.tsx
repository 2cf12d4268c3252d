import { type MouseEvent, useState } from 'react';
import { formatYYMM } from '@/shared-core/instruments/expiry';
import { cn } from '@/ui/cn';
import type { MonthChipModel } from '../month-chip';
import { WatchlistButton } from './WatchlistButton';

export const FrontMonthBadge = () => (
  <span className="rounded-xs bg-primary-soft px-0.5 text-primary-ink">主</span>
);

type MonthChipProps = {
  month: MonthChipModel;
  isSelected: boolean;
  /** The one that Enter opens while its row is marked in the search dialog. */
  opensByDefault: boolean;
  onChoose: () => void;
  onToggle: (event: MouseEvent) => void;
  isMobile: boolean;
  embedded: boolean;
};

const keepFocus = (event: { preventDefault(): void }) => event.preventDefault();

/** Chooses its month; the star beside the button follows it. */
export function MonthChip(props: MonthChipProps) {
  const { month, isSelected, opensByDefault, onChoose, onToggle, isMobile, embedded } = props;
  // Hundreds of stars that nobody sees would make every letter in the search field wait.
  const [wasNear, setWasNear] = useState(false);
  const hasStar = wasNear || month.isWatched || month.isLoading || isMobile;
  const comeNear = () => setWasNear(true);
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: nothing happens here but that the star appears
    <span className="group/month relative" onPointerEnter={comeNear} onFocus={comeNear}>
      <button
        type="button"
        aria-pressed={embedded ? isSelected : undefined}
        className={cn(
          'flex h-6 items-center gap-1 rounded-sm border border-border bg-accent px-2 text-2xs transition-colors',
          'hover:border-primary-ink',
          isSelected && 'ring-1 ring-ring',
          opensByDefault && 'group-data-[selected=true]/row:ring-1 group-data-[selected=true]/row:ring-ring',
        )}
        onMouseDown={embedded ? keepFocus : undefined}
        onKeyDown={(event) => event.stopPropagation()}
        onClick={(event) => {
          event.stopPropagation();
          onChoose();
        }}
      >
        {formatYYMM(month.expiration)}
        {month.isFront && <FrontMonthBadge />}
      </button>
      {hasStar && (
        <WatchlistButton
          expiration={month.expiration}
          isWatched={month.isWatched}
          isLoading={month.isLoading}
          onToggle={onToggle}
          isMobile={isMobile}
          hoverGroupName="month"
          nativeTooltip={embedded}
        />
      )}
    </span>
  );
}
