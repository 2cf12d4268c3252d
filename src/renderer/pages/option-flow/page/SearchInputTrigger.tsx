/*
 * Draws the trigger of a select as a read-only search field with an icon and, if something is
 * chosen, a button to clear it. Clicks and keys in the field end up as a click on the outer
 * element, where the handlers of the select sit; the clear button keeps its own events away from
 * there.
 */
import { ChevronsUpDownIcon, SearchIcon, XIcon } from 'lucide-react';
import type { ComponentProps, KeyboardEvent } from 'react';
import { cn } from '@/ui/cn';

interface Props extends Omit<ComponentProps<'div'>, 'children'> {
  /** What is chosen, as a text; empty for nothing. */
  selectValue: string;
  onClear?: () => void;
  placeholder?: string;
}

function openByKey(event: KeyboardEvent<HTMLInputElement>): void {
  if (event.key !== 'Enter' && event.key !== ' ' && event.key !== 'ArrowDown') return;
  // Stops what the key would do by itself, such as scrolling with the space bar.
  event.preventDefault();
  // This click bubbles from the input to the outer div, so the keyboard takes the same way as the
  // pointer.
  event.currentTarget.click();
}

/** Looks like a search field and opens a select, which passes what it needs for that. */
export function SearchInputTrigger({
  selectValue,
  onClear,
  placeholder = '搜索...',
  className,
  ...props
}: Props) {
  // The remaining props go to the div before `className`, which is merged with the field's own
  // classes and not replaced by them.
  return (
    <div
      {...props}
      className={cn(
        'flex h-7 w-44 cursor-pointer items-center gap-1.5 rounded-full border border-input bg-accent px-2.5 hover:border-muted-foreground/50',
        className,
      )}
    >
      <SearchIcon aria-hidden="true" className="size-3.5 shrink-0 text-muted-foreground" />
      <input
        readOnly
        value={selectValue}
        placeholder={placeholder}
        aria-label={placeholder}
        onKeyDown={openByKey}
        className="min-w-0 flex-1 cursor-pointer truncate bg-transparent outline-hidden"
      />
      {selectValue && onClear ? (
        <button
          type="button"
          aria-label="清空已选"
          onPointerDown={(event) => event.stopPropagation()}
          onClick={(event) => {
            // Pointer down and click are both stopped, since either would bubble to the div and
            // could open the select while the choice is being cleared.
            event.stopPropagation();
            onClear();
          }}
          className="shrink-0 text-muted-foreground hover:text-foreground"
        >
          <XIcon className="size-3.5" />
        </button>
      ) : (
        <ChevronsUpDownIcon aria-hidden="true" className="size-3.5 shrink-0 text-muted-foreground" />
      )}
    </div>
  );
}
