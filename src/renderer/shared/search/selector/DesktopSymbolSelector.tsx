/*
 * Draws the title of a product's page as the trigger of the product picker, with watchlist arrows
 * on both sides and a star behind. The model from `useSymbolSelector` holds the open state, which
 * the shortcut, the picker and the title share. A choice in the picker goes to `onSelect`, which
 * is also registered for the global search.
 */
import { ChevronDownIcon } from 'lucide-react';
import { type ComponentProps, type ReactNode, useState } from 'react';
import type { ProductProfile } from '@/shared-core/products/product-profile';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';
import { isTextEntryTarget } from '@/ui/text-entry';
import { SectorIcon } from '../../../ground/icons/SectorIcon';
import { KEYBOARD_SHORTCUTS } from '../../../ground/shortcuts/keyboard-shortcuts';
import { ShortcutKeys } from '../../../ground/shortcuts/ShortcutKeys';
import { useKeyboardShortcut } from '../../../ground/shortcuts/use-keyboard-shortcut';
import { SymbolFilter } from '../SymbolFilter';
import { type SymbolSelectHandler, useRegisterDesktopSymbolSelect } from '../symbol-channels';
import type { SymbolFilterData } from '../use-symbol-filter-model';
import { SelectorStar } from './SelectorStar';
import { useSymbolSelector } from './use-symbol-selector';
import { WatchlistAdjacentNavButton } from './WatchlistAdjacentNavButton';

const { openSymbolSelect } = KEYBOARD_SHORTCUTS;

export type SymbolSelectorProps = {
  data: SymbolFilterData;
  /**
   * Without it the title shows a placeholder and the star is absent.
   */
  activeProfile?: ProductProfile | null;
  /**
   * The month that the star follows; choosing a month here doesn't change it, so the page has to
   * pass the new one.
   */
  currentExpiration?: string | null;
  /** Takes the products chosen here and, while the page shows, those of the global search. */
  onSelect?: SymbolSelectHandler;
};

/** The title of a product's page, where another product can be chosen. */
export function DesktopSymbolSelector(props: SymbolSelectorProps & { trailingContent?: ReactNode }) {
  const { data, activeProfile, currentExpiration, onSelect, trailingContent } = props;
  const model = useSymbolSelector(data, activeProfile, currentExpiration);
  // Registers only while `onSelect` is defined. Of several selectors on the screen, the one
  // registered last gets the global search's products.
  useRegisterDesktopSymbolSelect(onSelect);
  const open = (event: KeyboardEvent) => {
    // In a text field the keys belong to the typing, so this returns before `preventDefault`.
    if (isTextEntryTarget(event.target)) return;
    event.preventDefault();
    model.setIsOpen(true);
  };
  // Without `onSelect` nobody would take the choice, so the shortcut is switched off with it.
  useKeyboardShortcut([{ binding: openSymbolSelect.binding, onKeyDown: open }], onSelect !== undefined);

  return (
    <div className="flex items-center gap-1">
      <WatchlistAdjacentNavButton direction="prev" />
      <SymbolFilter
        data={data}
        presentation="popover"
        open={model.isOpen}
        onOpenChange={model.setIsOpen}
        onSelect={onSelect}
        trigger={<Title profile={activeProfile} isOpen={model.isOpen} />}
      />
      <WatchlistAdjacentNavButton direction="next" />
      <SelectorStar model={model} />
      {trailingContent}
    </div>
  );
}

/**
 * Extends the button's props because the picker may add its own handlers and attributes to the
 * trigger it is given.
 */
type TitleProps = ComponentProps<'button'> & { profile?: ProductProfile | null; isOpen: boolean };

/**
 * The rest of the props must reach the button, or what was added to the trigger is lost.
 * `className` stands after the spread, so a passed one has no effect, while a passed `type` wins.
 */
function Title({ profile, isOpen, ...props }: TitleProps) {
  // Keeps the tooltip's own wish apart from the picker's state: the tip shows only if it is asked
  // for and the picker is closed, so it never covers the open list.
  const [hasTip, setHasTip] = useState(false);
  return (
    <Tooltip delayDuration={200} open={hasTip && !isOpen} onOpenChange={setHasTip}>
      <TooltipTrigger asChild onFocus={(event) => event.preventDefault()}>
        <button
          type="button"
          {...props}
          className="group flex h-8 items-center gap-1.5 rounded-md px-1.5 transition-colors hover:bg-accent"
        >
          <SectorIcon sector={profile?.sector} size={16} alt="" />
          <span className="text-base font-semibold underline-offset-4 group-hover:underline">
            {profile?.productAlias ?? '标的名称'}
          </span>
          <span className="text-muted-foreground">{profile?.productUnd}</span>
          <ChevronDownIcon className="size-3.5 text-muted-foreground" />
        </button>
      </TooltipTrigger>
      <TooltipContent className="flex items-center gap-2">
        <ShortcutKeys shortcuts={openSymbolSelect} />
        {openSymbolSelect.label}
      </TooltipContent>
    </Tooltip>
  );
}
