import { GripVertical } from 'lucide-react';
import { cn } from '@/ui/cn';
import type { TabSummary } from './tab-summaries';

interface Props {
  tab: TabSummary;
  /** In pixels, as the tab was. */
  width: number | null;
  hidden: boolean;
}

/** Stands for a dragged tab under the pointer. */
export const WorkspaceTabGhost = ({ tab, width, hidden }: Props) => (
  <div
    style={{ width: width ?? undefined }}
    className={cn(
      'flex h-7 cursor-grabbing items-center gap-0.5 rounded-md border border-input bg-popover px-1 text-xs font-semibold shadow-float transition-opacity duration-[120ms]',
      hidden && 'opacity-0',
    )}
  >
    <GripVertical className="size-3 shrink-0" />
    <span className="truncate px-0.5">{tab.name}</span>
  </div>
);
