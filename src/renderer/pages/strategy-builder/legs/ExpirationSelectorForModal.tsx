import { CalendarIcon } from 'lucide-react';
import { type CatalogueExpiry, formatYYMM } from '@/shared-core/instruments/expiry';
import { Button } from '@/ui/Button';

interface Props {
  availableExpirations: readonly CatalogueExpiry[];
  /** YYMMDD, like the date that is chosen. */
  currentExpirationDate: string;
  onOptionExpirationChange: (expirationDate: string) => void;
}

/** Moves an option leg to another month. */
export function ExpirationSelectorForModal(props: Props) {
  const { availableExpirations, currentExpirationDate, onOptionExpirationChange } = props;
  if (availableExpirations.length <= 1) return null;
  return (
    <fieldset className="grid gap-1.5 rounded-md border p-2">
      <legend className="flex items-center gap-1 px-1 text-muted-foreground">
        <CalendarIcon aria-hidden="true" className="size-3.5" />
        更改到期月
      </legend>
      <div className="flex flex-wrap gap-1">
        {availableExpirations.map(({ exp, expDate }) => {
          const date = expDate.slice(2);
          const isCurrent = date === currentExpirationDate;
          return (
            <Button
              key={exp}
              size="mini"
              variant={isCurrent ? 'default' : 'outline'}
              aria-pressed={isCurrent}
              onClick={() => !isCurrent && onOptionExpirationChange(date)}
            >
              {formatYYMM(exp)}
            </Button>
          );
        })}
      </div>
    </fieldset>
  );
}
