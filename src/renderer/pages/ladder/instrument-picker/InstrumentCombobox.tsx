import { ChevronsUpDownIcon } from 'lucide-react';
import { useState } from 'react';
import { indexInstruments } from '@/shared-core/instruments/catalogue-index';
import { cn } from '@/ui/cn';
import { Popover, PopoverContent, PopoverTrigger } from '@/ui/Popover';
import { fieldSurface } from '@/ui/surface';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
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
          'flex h-7 w-full min-w-0 items-center justify-between gap-2 rounded-md px-2 text-xs @max-[11rem]:gap-1 @max-[11rem]:px-1.5',
        )}
      >
        {selectedInstrumentId ? (
          // Where both have no room, the exchange gives way to a second line, which is out of sight.
          <span className="flex h-4 min-w-0 flex-wrap overflow-hidden leading-4 font-semibold whitespace-pre @max-[11rem]:text-2xs @max-[11rem]:leading-4 @max-[11rem]:tracking-tight">
            <span className="max-w-full truncate">{selectedInstrumentId}</span>
            <span>{selected && toInstrumentOption(selected).label.slice(selected.instrumentId.length)}</span>
          </span>
        ) : (
          <span className="truncate text-muted-foreground">选择合约</span>
        )}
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
