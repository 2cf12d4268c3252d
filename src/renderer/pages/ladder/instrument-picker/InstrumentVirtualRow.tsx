import { CheckIcon } from 'lucide-react';
import { cn } from '@/ui/cn';
import type { InstrumentOption } from './instrument-options';

interface Props {
  index: number;
  options: readonly InstrumentOption[];
  selectedInstrumentId: string;
  activeIndex: number;
  onPick: (instrumentId: string) => void;
}

export function InstrumentVirtualRow(props: Props) {
  const { index, options, selectedInstrumentId, activeIndex, onPick } = props;
  const option = options[index];
  if (!option) return null;
  const { instrumentId, label } = option;
  const isSelected = instrumentId === selectedInstrumentId;
  return (
    <button
      type="button"
      role="option"
      aria-selected={isSelected}
      tabIndex={-1}
      className={cn(
        'flex size-full items-center gap-2 px-2 text-left text-xs',
        index === activeIndex ? 'bg-secondary text-secondary-foreground' : 'hover:bg-accent',
      )}
      // The search field keeps the focus.
      onMouseDown={(event) => event.preventDefault()}
      onClick={() => onPick(instrumentId)}
    >
      <CheckIcon className={cn('size-3.5 shrink-0 text-primary-ink', !isSelected && 'invisible')} />
      <span className="truncate">{label}</span>
    </button>
  );
}
