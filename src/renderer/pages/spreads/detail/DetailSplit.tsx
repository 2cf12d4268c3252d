import { XIcon } from 'lucide-react';
import { type KeyboardEvent, type ReactNode, useLayoutEffect, useRef } from 'react';
import { Button } from '@/ui/Button';
import { isComposing } from '@/ui/composition';

interface Detail {
  id: string;
  title: ReactNode;
  /** Beside the title. */
  action?: ReactNode;
  content: ReactNode;
}

interface Props {
  detail: Detail | undefined;
  onClose: () => void;
  children: ReactNode;
}

/** An overview with the detail of one of its spreads: beside it, and above it where there is no room for both. */
export function DetailSplit({ detail, onClose, children }: Props) {
  const overview = useRef<HTMLDivElement>(null);
  const selectedTile = () =>
    overview.current?.querySelector<HTMLElement>('[data-slot=spread-tile][aria-pressed=true]');
  const isOpen = detail !== undefined;
  // What lies beside the detail has less room then, and its tiles move.
  // biome-ignore lint/correctness/useExhaustiveDependencies: both when it opens and when it closes
  useLayoutEffect(() => {
    selectedTile()?.scrollIntoView({ block: 'nearest' });
  }, [isOpen]);
  const close = () => {
    selectedTile()?.focus({ preventScroll: true });
    onClose();
  };
  const closeByKey = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || !detail || event.defaultPrevented || isComposing(event)) return;
    event.preventDefault();
    close();
  };
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: Escape closes the detail from anywhere in it
    <div className="@container relative flex h-full" onKeyDown={closeByKey}>
      <div ref={overview} className="@container min-w-0 flex-1 overflow-y-auto p-3">
        {children}
      </div>
      {detail && (
        <aside
          aria-label="价差详情"
          className="flex w-[clamp(29rem,46%,60rem)] max-w-full shrink-0 flex-col border-l bg-card @max-4xl:absolute @max-4xl:inset-y-0 @max-4xl:right-0 @max-4xl:z-10 @max-4xl:shadow-float"
        >
          <header className="flex shrink-0 items-center gap-2 border-b px-3 py-1.5">
            <h2 className="min-w-0 flex-1 text-base font-semibold">{detail.title}</h2>
            {detail.action}
            <Button variant="ghost" size="icon-sm" aria-label="关闭价差详情" onClick={close}>
              <XIcon />
            </Button>
          </header>
          <div key={detail.id} className="min-h-0 flex-1 overflow-y-auto p-3">
            {detail.content}
          </div>
        </aside>
      )}
    </div>
  );
}
