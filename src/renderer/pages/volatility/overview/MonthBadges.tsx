/*
 * Draws one round button for each expiry and reports a click through onSelect, holding no state of
 * its own. The test for the shown month comes before that for the awaited one, so a month that is
 * both has the filled look and does not pulse.
 */
import { formatYYMM } from '@/shared-core/instruments/expiry';
import { cn } from '@/ui/cn';

interface Props {
  expiries: readonly string[];
  mainExpiry: string | undefined;
  /** Whose figures the card has. */
  shown: string;
  /** Was chosen, and is on its way. */
  awaited: string | undefined;
  /**
   * Is called for the shown month too, so the receiver decides what a repeated choice does.
   */
  onSelect: (expiry: string) => void;
}

export const MonthBadges = ({ expiries, mainExpiry, shown, awaited, onSelect }: Props) => (
  <div className="flex min-w-0 flex-wrap gap-1">
    {expiries.map((expiry) => (
      <button
        key={expiry}
        type="button"
        aria-pressed={expiry === shown}
        onClick={() => onSelect(expiry)}
        className={cn(
          'h-5 rounded-full border px-1.5 text-2xs tabular-nums',
          expiry === shown
            ? 'border-transparent bg-primary font-semibold text-primary-foreground'
            : expiry === awaited
              ? 'border-primary motion-safe:animate-pulse'
              : 'text-muted-foreground hover:bg-accent hover:text-foreground',
        )}
      >
        {formatYYMM(expiry)}
        {expiry === mainExpiry && <span className="text-[0.5625rem]"> 主</span>}
      </button>
    ))}
  </div>
);
