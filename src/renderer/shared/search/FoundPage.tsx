import { CornerDownLeftIcon } from 'lucide-react';
import { CommandItem } from '@/ui/Command';
import { Highlight } from './Highlight';
import { GroupTag } from './rows/ToolRow';
import type { SCOPES } from './scopes';
import type { SearchResult } from './search-symbols';

type FoundPageProps = {
  result: SearchResult;
  term: string;
  fallbackIcon: (typeof SCOPES)[number]['icon'];
  showsGroup: boolean;
  onChoose: (result: SearchResult) => void;
};

/** A page or a document among the results of the search dialog. */
export function FoundPage({ result, term, fallbackIcon, showsGroup, onChoose }: FoundPageProps) {
  if (result.kind === 'profile') return null;
  const { title, group, icon: Icon = fallbackIcon } = result.kind === 'tool' ? result.tool : result.doc;
  return (
    <CommandItem
      value={result.id}
      onSelect={() => onChoose(result)}
      className="group/row gap-2.5 px-2.5 py-1.5"
    >
      <span className="flex size-7 shrink-0 items-center justify-center rounded-md bg-muted text-muted-foreground">
        <Icon size={14} />
      </span>
      <span className="truncate text-sm font-semibold">
        <Highlight text={title} term={term} />
      </span>
      {showsGroup && group && <GroupTag>{group}</GroupTag>}
      <CornerDownLeftIcon className="ml-auto opacity-0 group-data-[selected=true]/row:opacity-100 max-sm:hidden" />
    </CommandItem>
  );
}
