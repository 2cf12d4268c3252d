import { startTransition, useEffect, useState } from 'react';
import { Command, CommandList } from '@/ui/Command';
import { SymbolCommandContent } from './SymbolCommandContent';
import { SymbolFilterContent } from './SymbolFilterContent';
import { tarvikSearchToolEntries } from './tool-entries';
import type { SymbolFilterData } from './use-symbol-filter-model';

const ignore = () => {};

/**
 * Draws the search and the rows of a letter once, unseen, when the window has nothing else to do: the first
 * search would otherwise wait for its code to be compiled.
 */
export function SearchRehearsal({ data }: { data: SymbolFilterData }) {
  const [stage, setStage] = useState<'waits' | 'draws' | 'done'>('waits');
  const isReady = data.profiles.length > 0;
  useEffect(() => {
    if (!isReady || stage === 'done') return;
    const next = stage === 'waits' ? 'draws' : 'done';
    const request = requestIdleCallback(() => startTransition(() => setStage(next)));
    return () => cancelIdleCallback(request);
  }, [isReady, stage]);
  if (stage !== 'draws') return null;
  return (
    <div aria-hidden="true" inert className="invisible fixed top-0 left-0 w-190">
      <SymbolCommandContent
        data={data}
        onOpenChange={ignore}
        onSelectTool={ignore}
        toolEntries={tarvikSearchToolEntries}
        docEntries={[]}
        renderSymbolContent={() => null}
      />
      <Command shouldFilter={false}>
        <CommandList>
          <SymbolFilterContent data={data} onSelect={ignore} isMobile={false} embedded query="c" />
        </CommandList>
      </Command>
    </div>
  );
}
