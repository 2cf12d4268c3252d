import { type ReactNode, useRef } from 'react';
import { Popover, PopoverAnchor, PopoverContent } from '@/ui/Popover';
import type { DetailKind } from './VolatilityGrid';

interface Props {
  kind: DetailKind;
  trigger: HTMLElement;
  onClose: () => void;
  children: ReactNode;
}

const SIZES: Record<DetailKind, string> = {
  change: 'w-120 p-3',
  volatility: 'w-105 p-2',
};

/** What a tile tells when it is clicked, beside the part that was. */
export function DetailSurface({ kind, trigger, onClose, children }: Props) {
  const anchor = useRef(trigger);
  const isLeftByKey = useRef(false);
  return (
    <Popover open onOpenChange={(open) => !open && onClose()}>
      <PopoverAnchor virtualRef={anchor} />
      <PopoverContent
        data-no-drag=""
        side="right"
        align={kind === 'change' ? 'start' : 'center'}
        className={SIZES[kind]}
        // A second click on the trigger closes by itself.
        onInteractOutside={(event) => {
          if (event.target instanceof Node && trigger.contains(event.target)) event.preventDefault();
        }}
        // The first control in it is a question mark, which would open its tip.
        onOpenAutoFocus={(event) => {
          event.preventDefault();
          if (event.currentTarget instanceof HTMLElement) event.currentTarget.focus({ preventScroll: true });
        }}
        onEscapeKeyDown={() => {
          isLeftByKey.current = true;
        }}
        // A press elsewhere has taken the focus along, and may have opened the next one: it would close at once.
        onCloseAutoFocus={(event) => {
          event.preventDefault();
          if (!isLeftByKey.current) return;
          trigger.querySelector<HTMLElement>('button:last-of-type')?.focus({ preventScroll: true });
        }}
      >
        {children}
      </PopoverContent>
    </Popover>
  );
}
