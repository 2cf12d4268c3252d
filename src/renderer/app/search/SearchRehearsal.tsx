import { startTransition, useEffect, useState } from 'react';
import { Command, CommandList } from '@/ui/Command';
import { SymbolCommandContent } from '../../shared/search/SymbolCommandContent';
import { SymbolFilterContent } from '../../shared/search/SymbolFilterContent';
import { tarvikSearchToolEntries } from '../../shared/search/tool-entries';
import type { SymbolFilterData } from '../../shared/search/use-symbol-filter-model';

const ignore = () => {};

/** One after the other, so that keys are answered in between. */
const SCENES = ['waits', 'dialog', 'rows', 'done'] as const;

/**
 * Draws the search and the rows of a letter once, unseen, when the window has nothing else to do: the first
 * search would otherwise wait for its code to warm up.
 */
export function SearchRehearsal({ data }: { data: SymbolFilterData }) {
  const [scene, setScene] = useState(0);
  const isReady = data.profiles.length > 0;
  useEffect(() => {
    if (!isReady || SCENES[scene] === 'done') return;
    const request = requestIdleCallback(() => startTransition(() => setScene(scene + 1)));
    return () => cancelIdleCallback(request);
  }, [isReady, scene]);
  if (SCENES[scene] !== 'dialog' && SCENES[scene] !== 'rows') return null;
  return (
    <div aria-hidden="true" inert className="invisible fixed top-0 left-0 w-190">
      {SCENES[scene] === 'dialog' ? (
        <SymbolCommandContent
          data={data}
          onOpenChange={ignore}
          onSelectTool={ignore}
          toolEntries={tarvikSearchToolEntries}
          docEntries={[]}
          renderSymbolContent={() => null}
        />
      ) : (
        <Command shouldFilter={false}>
          <CommandList>
            <SymbolFilterContent data={data} onSelect={ignore} isMobile={false} embedded query="c" />
          </CommandList>
        </Command>
      )}
    </div>
  );
}
