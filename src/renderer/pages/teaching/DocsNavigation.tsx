import { ChevronLeftIcon, ChevronRightIcon } from 'lucide-react';
import { Button } from '@/ui/Button';

type Entry = { id: string; title: string };

interface DocsNavigationProps {
  prevItem: Entry | undefined;
  nextItem: Entry | undefined;
  onItemClick(id: string): void;
}

/** Leads from entry to entry in the order of the tree. */
export function DocsNavigation({ prevItem, nextItem, onItemClick }: DocsNavigationProps) {
  return (
    <nav aria-label="上一篇和下一篇" className="mt-6 grid grid-cols-2 gap-4 border-t pt-3">
      <div className="min-w-0">
        {prevItem && (
          <Button variant="ghost" className="max-w-full" onClick={() => onItemClick(prevItem.id)}>
            <ChevronLeftIcon />
            <span className="truncate">{prevItem.title}</span>
          </Button>
        )}
      </div>
      <div className="min-w-0 text-right">
        {nextItem && (
          <Button variant="ghost" className="max-w-full" onClick={() => onItemClick(nextItem.id)}>
            <span className="truncate">{nextItem.title}</span>
            <ChevronRightIcon />
          </Button>
        )}
      </div>
    </nav>
  );
}
