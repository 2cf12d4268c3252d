/*
 * Draws the product title for small windows and opens the same picker as a drawer. It shares the
 * model and the star with the desktop form but has no watchlist arrows.
 */
import { ChevronDownIcon } from 'lucide-react';
import { SymbolFilter } from '../SymbolFilter';
import type { SymbolSelectorProps } from './DesktopSymbolSelector';
import { SelectorStar } from './SelectorStar';
import { useSymbolSelector } from './use-symbol-selector';

/** The same for a small window: the products come in a drawer, and no key is bound. */
export function MobileSymbolSelector(props: SymbolSelectorProps) {
  // Here `onSelect` receives only choices from the drawer: unlike the desktop form, this one
  // doesn't register for the global search.
  const { data, activeProfile, currentExpiration, onSelect } = props;
  const model = useSymbolSelector(data, activeProfile, currentExpiration);
  return (
    <div className="flex items-center gap-1">
      <SymbolFilter
        data={data}
        presentation="drawer"
        open={model.isOpen}
        onOpenChange={model.setIsOpen}
        onSelect={onSelect}
        trigger={
          <button type="button" className="flex h-9 items-center gap-1.5 text-base font-semibold">
            {activeProfile?.productAlias ?? '标的名称'}
            <ChevronDownIcon className="size-4 text-muted-foreground" />
          </button>
        }
      />
      <SelectorStar model={model} />
    </div>
  );
}
