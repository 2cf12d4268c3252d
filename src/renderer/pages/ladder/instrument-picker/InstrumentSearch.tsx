import { useVirtualizer } from '@tanstack/react-virtual';
import { SearchIcon } from 'lucide-react';
import { type KeyboardEvent, useEffect, useMemo, useRef, useState } from 'react';
import { clamp } from '@/shared-core/format/numbers';
import { ComposedInput } from '@/ui/ComposedInput';
import { isComposing } from '@/ui/composition';
import { useSearchEnter } from '../../../shared/search/use-search-enter';
import { useCtpTradingState } from '../../../shared/trading/provider/hooks';
import { InstrumentVirtualRow } from './InstrumentVirtualRow';
import { findInstrumentOptions } from './instrument-options';

const INSTRUMENT_ROW_H = 32;
/** Seven rows */
const INSTRUMENT_LIST_H = 224;

interface Props {
  selectedInstrumentId: string;
  onPick: (instrumentId: string) => void;
  onClose: () => void;
}

/** Lives as long as the list is open: each time it begins with all instruments, at the selected one. */
export function InstrumentSearch({ selectedInstrumentId, onPick, onClose }: Props) {
  const instruments = useCtpTradingState((state) => state.instruments);
  const [search, setSearch] = useState('');
  const options = useMemo(() => findInstrumentOptions(instruments, search), [instruments, search]);
  const [wanted, setWanted] = useState(() =>
    Math.max(
      0,
      options.findIndex(({ instrumentId }) => instrumentId === selectedInstrumentId),
    ),
  );
  // The catalogue may have become shorter.
  const active = clamp(wanted, 0, Math.max(0, options.length - 1));

  const scroller = useRef<HTMLDivElement>(null);
  const input = useRef<HTMLInputElement>(null);
  const virtualizer = useVirtualizer({
    count: options.length,
    getScrollElement: () => scroller.current,
    estimateSize: () => INSTRUMENT_ROW_H,
    initialRect: { width: 0, height: INSTRUMENT_LIST_H },
    overscan: 8,
  });
  useEffect(() => {
    // Before that the list has no place yet, and the page would scroll to it.
    const frame = requestAnimationFrame(() => input.current?.focus());
    return () => cancelAnimationFrame(frame);
  }, []);
  useEffect(() => {
    if (options.length > 0) virtualizer.scrollToIndex(active, { align: 'auto' });
  }, [virtualizer, active, options]);

  const pressEnter = useSearchEnter(
    search,
    instruments.length > 0,
    () => options[active] && onPick(options[active].instrumentId),
  );
  const keys: Readonly<Record<string, () => void>> = {
    ArrowDown: () => setWanted(Math.min(active + 1, Math.max(0, options.length - 1))),
    ArrowUp: () => setWanted(Math.max(0, active - 1)),
    Escape: onClose,
  };
  const pressKey = (event: KeyboardEvent) => {
    pressEnter(event);
    const act = keys[event.key];
    if (!act || isComposing(event)) return;
    event.preventDefault();
    act();
  };

  return (
    <>
      <span className="flex h-8 items-center gap-2 border-b px-2">
        <SearchIcon className="size-3.5 shrink-0 text-muted-foreground" />
        <ComposedInput
          ref={input}
          aria-label="搜索合约"
          placeholder="搜索合约代码 / 交易所"
          className="h-full min-w-0 flex-1 bg-transparent text-xs outline-hidden"
          value={search}
          onChange={(event) => {
            setSearch(event.target.value);
            setWanted(0);
          }}
          onKeyDown={pressKey}
        />
      </span>
      {options.length === 0 ? (
        <p className="py-8 text-center text-xs text-muted-foreground">未找到合约</p>
      ) : (
        <div ref={scroller} role="listbox" className="overflow-y-auto" style={{ height: INSTRUMENT_LIST_H }}>
          <div className="relative" style={{ height: virtualizer.getTotalSize() }}>
            {virtualizer.getVirtualItems().map(({ index, start }) => (
              <div
                key={index}
                className="absolute inset-x-0"
                style={{ top: start, height: INSTRUMENT_ROW_H }}
              >
                <InstrumentVirtualRow
                  index={index}
                  options={options}
                  selectedInstrumentId={selectedInstrumentId}
                  onPick={onPick}
                  activeIndex={active}
                />
              </div>
            ))}
          </div>
        </div>
      )}
    </>
  );
}
