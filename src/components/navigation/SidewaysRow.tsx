import { type ComponentProps, useEffect, useRef } from 'react';
import { cn } from '@/ui/cn';
import { useSidewaysRow } from './use-sideways-row';

/** A row of choices that the wheel moves sideways; it fades where there is more, and keeps the chosen one in view. */
export function SidewaysRow({ className, ...props }: ComponentProps<'div'>) {
  const row = useRef<HTMLDivElement>(null);
  const { left, right } = useSidewaysRow(row);
  const chosen = useRef<Element>(null);
  useEffect(() => {
    const pressed = row.current?.querySelector('[aria-pressed="true"]') ?? null;
    if (pressed === chosen.current) return;
    chosen.current = pressed;
    pressed?.scrollIntoView({ block: 'nearest', inline: 'nearest' });
  });
  return (
    <div
      {...props}
      ref={row}
      className={cn(
        'flex scroll-px-8 gap-1 overflow-x-auto [scrollbar-width:none]',
        left && 'mask-l-from-[calc(100%-2rem)]',
        right && 'mask-r-from-[calc(100%-2rem)]',
        className,
      )}
    />
  );
}
