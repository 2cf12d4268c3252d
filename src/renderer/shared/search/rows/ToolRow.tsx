import { WrenchIcon } from 'lucide-react';
import { memo } from 'react';
import { cn } from '@/ui/cn';
import type { SearchToolEntry } from '../tool-entries';
import { rowLook } from './row-looks';
import { SearchResultRowShell } from './SearchResultRowShell';

type ToolRowProps = {
  tool: SearchToolEntry;
  onSelect: (href: string) => void;
  isMobile: boolean;
  isActive: boolean;
};

/** A page of the terminal. */
export const ToolRow = memo(function ToolRow({ tool, onSelect, isMobile, isActive }: ToolRowProps) {
  const { title, group, description, href, icon: Icon = WrenchIcon } = tool;
  return (
    <SearchResultRowShell
      label={title}
      onSelect={() => onSelect(href)}
      className={cn(rowLook(isActive), isMobile && 'py-2.5')}
    >
      <span className="flex size-8 shrink-0 items-center justify-center rounded-md bg-muted text-muted-foreground">
        <Icon size={16} />
      </span>
      <span className="min-w-0">
        <span className="flex items-center gap-1.5">
          <span className="truncate text-sm font-semibold">{title}</span>
          {group && <GroupTag>{group}</GroupTag>}
        </span>
        <span className={cn('block truncate text-2xs text-muted-foreground', !description && 'font-mono')}>
          {description ?? href}
        </span>
      </span>
    </SearchResultRowShell>
  );
});

export const GroupTag = ({ children }: { children: string }) => (
  <span className="shrink-0 rounded-xs bg-muted px-1 text-2xs text-muted-foreground">{children}</span>
);
