import {
  type HTMLAttributes,
  type KeyboardEvent,
  type ReactNode,
  type RefCallback,
  type RefObject,
  useCallback,
} from 'react';
import type { PanelOffset, PanelPlacement } from '@/components/floating-panel/panel-place';
import { useDraggablePanel } from '@/components/floating-panel/use-draggable-panel';
import { cn } from '@/ui/cn';
import { useDoubleClickGuard } from './use-double-click-guard';

interface Props {
  ariaLabel: string;
  /** Gets what makes an element the handle by which the panel is dragged. */
  children: (dragHandle: HTMLAttributes<HTMLElement>) => ReactNode;
  elementRef?: RefCallback<HTMLElement> | RefObject<HTMLElement | null>;
  offset: PanelOffset;
  /** Told when a drag ends. */
  onOffsetChange: (offset: PanelOffset) => void;
  placement: PanelPlacement;
  /** As wide as the content when absent. */
  widthClassName?: string;
  onKeyDown?: (event: KeyboardEvent<HTMLElement>) => void;
}

const HANDLE = 'cursor-grab touch-none select-none active:cursor-grabbing';

/** Floats a ticket above the workspace, which stays in use below it. */
export function OrderTicketPanelShell(props: Props) {
  const { ariaLabel, children, elementRef, offset, onOffsetChange, placement, widthClassName } = props;
  const panel = useDraggablePanel({ offset, onOffsetChange, placement });
  const { panelRef } = panel;
  const guardClick = useDoubleClickGuard();
  const attach = useCallback(
    (element: HTMLElement | null) => {
      panelRef(element);
      if (typeof elementRef === 'function') elementRef(element);
      else if (elementRef) elementRef.current = element;
    },
    [panelRef, elementRef],
  );
  return (
    <section
      ref={attach}
      role="dialog"
      aria-label={ariaLabel}
      tabIndex={-1}
      style={panel.panelStyle}
      onKeyDown={props.onKeyDown}
      onClickCapture={guardClick}
      className={cn(
        'pointer-events-auto absolute z-40 flex max-w-[calc(100%-1rem)] min-w-[min(360px,calc(100%-1rem))] flex-col',
        'overflow-hidden rounded-lg border border-input bg-popover text-popover-foreground shadow-float outline-hidden',
        widthClassName,
      )}
    >
      {children({ ...panel.dragHandleProps, className: HANDLE })}
    </section>
  );
}
