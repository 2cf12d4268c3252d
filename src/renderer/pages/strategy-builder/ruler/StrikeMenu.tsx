import type { ComponentProps } from 'react';
import { cn } from '@/ui/cn';
import { Popover, PopoverAnchor, PopoverContent } from '@/ui/Popover';
import { menuItem } from '@/ui/surface';
import { AddOptionMenu } from '../legs/AddOptionMenu';
import type { AddSelection } from '../session/add-leg';
import type { useStrikeMenu } from './use-strike-menu';

interface Props {
  menu: ReturnType<typeof useStrikeMenu>;
  /** Of the new leg, where it is not the one in the page's header. */
  month?: string;
  onSelect: (selection: AddSelection) => void;
  /** Leaves the labels below the ruler within reach. */
  sideOffset: number;
}

const Item = (props: ComponentProps<'button'>) => (
  <button
    type="button"
    className={cn(menuItem, 'w-full hover:bg-secondary focus-visible:bg-secondary')}
    {...props}
  />
);

/** Adds an option at the strike under the pointer. */
export function StrikeMenu({ menu, month, onSelect, sideOffset }: Props) {
  const { open } = menu;
  if (!open) return null;
  return (
    <Popover open onOpenChange={(isOpen) => !isOpen && menu.close()}>
      <PopoverAnchor virtualRef={{ current: open.element }} />
      <PopoverContent
        key={open.strike}
        align="start"
        sideOffset={sideOffset}
        className="w-auto min-w-36 p-1"
        onPointerEnter={menu.stay}
        onPointerLeave={menu.leave}
        // A resting pointer must not take the keys away from where they are.
        onOpenAutoFocus={(event) => !open.takesFocus && event.preventDefault()}
        onCloseAutoFocus={(event) => {
          event.preventDefault();
          // A press elsewhere has taken the focus along, and may have opened another menu: it would close at once.
          if (open.takesFocus && document.activeElement === document.body) open.element.focus();
        }}
      >
        <AddOptionMenu
          strike={open.strike}
          month={month}
          Item={Item}
          onSelect={(selection) => {
            menu.close();
            onSelect(selection);
          }}
        />
      </PopoverContent>
    </Popover>
  );
}
