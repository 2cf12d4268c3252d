import { type ComponentProps, useEffect, useRef } from 'react';
import { cn } from '@/ui/cn';
import { boxIn } from '@/ui/page-scale';
import { useSidewaysRow } from './use-sideways-row';

/** In pixels, as the masks have it. */
const FADE = 32;

/** Moves nothing but the row: it may be a part of a page that is somewhere else. */
function bringIntoView(row: HTMLElement, choice: Element): void {
  const { left, width } = boxIn(row, choice);
  const [missingLeft, missingRight] = [FADE - left, left + width + FADE - row.clientWidth];
  if (missingLeft > 0) row.scrollLeft -= missingLeft;
  else if (missingRight > 0) row.scrollLeft += missingRight;
}

/** A row of choices that the wheel moves sideways; it fades where there is more, and keeps the chosen one in view. */
export function SidewaysRow({ className, ...props }: ComponentProps<'div'>) {
  const row = useRef<HTMLDivElement>(null);
  const { left, right } = useSidewaysRow(row);
  const chosen = useRef<Element>(null);
  useEffect(() => {
    const pressed = row.current?.querySelector('[aria-pressed="true"]') ?? null;
    if (pressed === chosen.current) return;
    chosen.current = pressed;
    if (row.current && pressed) bringIntoView(row.current, pressed);
  });
  return (
    <div
      {...props}
      ref={row}
      className={cn(
        'flex gap-1 overflow-x-auto [scrollbar-width:none]',
        left && 'mask-l-from-[calc(100%-32px)]',
        right && 'mask-r-from-[calc(100%-32px)]',
        className,
      )}
    />
  );
}
