import { ChevronsUpDownIcon } from 'lucide-react';
import { useState } from 'react';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { cn } from '@/ui/cn';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';
import { fieldSurface } from '@/ui/surface';
import { useCtpTradingState } from '../../trading/provider/hooks';
import { InstrumentSearch } from './InstrumentSearch';
import { toInstrumentOption } from './instrument-options';

interface Props {
  /** Empty for none. */
  selectedInstrumentId: string;
  onSelect: (instrumentId: string) => void;
}

/** Picks one of all the instruments that the trading account knows. */
export function InstrumentCombobox({ selectedInstrumentId, onSelect }: Props) {
  const [isOpen, setOpen] = useState(false);
  const selected = useCtpTradingState(({ instruments }) =>
    indexInstruments(instruments).get(selectedInstrumentId),
  );
  return (
    <Popover open={isOpen} onOpenChange={setOpen}>
      <PopoverTrigger
        role="combobox"
        aria-expanded={isOpen}
        aria-label="合约"
        className={cn(
          fieldSurface,
          'flex h-7 w-full min-w-0 items-center justify-between gap-2 rounded-md px-2 text-xs',
        )}
      >
        <span className={cn('truncate', selectedInstrumentId ? 'font-semibold' : 'text-muted-foreground')}>
          {selected ? toInstrumentOption(selected).label : selectedInstrumentId || '选择合约'}
        </span>
        <ChevronsUpDownIcon className="size-3.5 shrink-0 text-muted-foreground" />
      </PopoverTrigger>
      <PopoverContent
        align="start"
        className="w-(--anchor-width) overflow-hidden p-0"
        // The search field takes the focus by itself.
        onOpenAutoFocus={(event) => event.preventDefault()}
      >
        <InstrumentSearch
          selectedInstrumentId={selectedInstrumentId}
          onClose={() => setOpen(false)}
          onPick={(instrumentId) => {
            onSelect(instrumentId);
            setOpen(false);
          }}
        />
      </PopoverContent>
    </Popover>
  );
}
