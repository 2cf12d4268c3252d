import { ChevronDownIcon, ChevronRightIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import { formatMMDD, formatYYMM } from '@/shared-core/instruments/expiry';
import { cn } from '@/ui/cn';
import { RemainingTime } from '../../../ground/figures/RemainingTime';
import { getOptionChainExpirationAriaLabel } from '../../../shared/option-chain-parts/columns/expiration-sections';
import type { OptionChainSection } from './use-option-chain-sections';

interface Props {
  section: OptionChainSection;
  widgetId: string;
  onToggle: () => void;
  /** Only of the open month. */
  children?: ReactNode;
}

/** A month of the chain: its head opens and closes it, and stays in view while its rows scroll. */
export function OptionChainExpirationSection({ section, widgetId, onToggle, children }: Props) {
  const { expiration, expDate, isExpanded, isFrontMonth } = section;
  const contentId = `option-chain:${widgetId}:expiration:${expiration}`;
  const label = formatYYMM(expiration);
  const date = formatMMDD(expDate);
  const Chevron = isExpanded ? ChevronDownIcon : ChevronRightIcon;
  return (
    <section className="@container">
      <button
        type="button"
        data-table-head={isExpanded || undefined}
        aria-expanded={isExpanded}
        aria-controls={contentId}
        aria-label={getOptionChainExpirationAriaLabel(label, isExpanded)}
        onClick={onToggle}
        className={cn(
          'flex h-8 w-full items-center gap-2 border-b border-line bg-card px-2 text-left hover:bg-row-hover',
          // A line of it lies under the column heads: at some zooms a gap would show the rows behind.
          isExpanded && 'sticky top-16 z-20',
        )}
      >
        <Chevron className="size-3.5 text-muted-foreground" />
        <span className="font-mono font-semibold tabular-nums">{label}</span>
        <span
          className={cn(
            'rounded-xs bg-primary-soft px-1 text-2xs text-primary-ink',
            !isFrontMonth && 'invisible',
          )}
        >
          主
        </span>
        <span className="ml-auto hidden text-2xs text-muted-foreground tabular-nums @sm:inline">
          {date === '-' ? '' : date}
        </span>
        <span className="hidden w-20 text-right text-2xs text-muted-foreground tabular-nums @md:inline">
          {expDate ? <RemainingTime expiry={expDate} label="剩余 " /> : '剩余 -'}
        </span>
      </button>
      <div id={contentId}>{children}</div>
    </section>
  );
}
