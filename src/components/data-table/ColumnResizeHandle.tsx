import type { PointerEvent } from 'react';
import { cn } from '@/ui/cn';
import { pointIn } from '@/ui/page-scale';
import type { ColumnResizing } from './use-column-resizing';

type ColumnResizeHandleProps = {
  columnId: string;
  resizing: ColumnResizing;
  /** Lies inside the cell, where there is no border to straddle. */
  flushEnd?: boolean;
};

/** The grip between two header cells. The keyboard resizes from the header cell itself. */
export function ColumnResizeHandle({ columnId, resizing, flushEnd = false }: ColumnResizeHandleProps) {
  const press = (event: PointerEvent<HTMLElement>) => {
    event.stopPropagation();
    // The table itself may scroll while it shrinks.
    const frame = event.currentTarget.closest('table')?.parentElement;
    if (event.button !== 0 || !frame) return;
    event.preventDefault();
    const handle: HTMLElement = event.currentTarget;
    const startX = pointIn(frame, event).x;
    const listeners = new AbortController();
    const { signal } = listeners;
    const end = () => {
      listeners.abort();
      delete handle.dataset.resizing;
      resizing.end();
    };
    handle.setPointerCapture(event.pointerId);
    handle.dataset.resizing = '';
    resizing.begin(columnId);
    handle.addEventListener('pointermove', (move) => resizing.move(pointIn(frame, move).x - startX), {
      signal,
    });
    handle.addEventListener('lostpointercapture', end, { signal });
  };

  return (
    <div
      data-slot="column-resize-handle"
      aria-hidden="true"
      onPointerDown={press}
      onClick={(event) => event.stopPropagation()}
      onDoubleClick={(event) => {
        event.stopPropagation();
        resizing.reset(columnId);
      }}
      className={cn(
        'absolute inset-y-0 z-20 flex w-1.5 cursor-col-resize touch-none justify-center',
        'before:h-full before:w-0.5 before:transition-colors hover:before:bg-primary data-resizing:before:bg-primary',
        flushEnd ? 'right-0 justify-end' : '-right-[3px]',
      )}
    />
  );
}
