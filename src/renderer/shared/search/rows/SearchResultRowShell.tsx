import type { KeyboardEvent, ReactNode, Ref } from 'react';
import { CommandItem } from '@/ui/Command';
import { cn } from '@/ui/cn';
import { isSecondHalf } from '@/ui/double-click';

type SearchResultRowShellProps = {
  className?: string;
  onSelect?: (byKey: boolean) => void;
  children?: ReactNode;
  /** Makes the row an item of the command menu around it. */
  commandValue?: string;
  label?: string;
  ref?: Ref<HTMLDivElement>;
};

/** The container of a row, which may hold buttons of its own. */
export function SearchResultRowShell(props: SearchResultRowShellProps) {
  const { className, onSelect, children, commandValue, label, ref } = props;
  if (commandValue) {
    return (
      <CommandItem
        ref={ref}
        value={commandValue}
        aria-label={label}
        onSelect={() => onSelect?.(true)}
        className={cn('group/row', className)}
      >
        {children}
      </CommandItem>
    );
  }
  if (!onSelect) {
    return (
      <div ref={ref} className={className}>
        {children}
      </div>
    );
  }
  const chooseByKey = (event: KeyboardEvent) => {
    if (event.target !== event.currentTarget || (event.key !== 'Enter' && event.key !== ' ')) return;
    event.preventDefault();
    onSelect(true);
  };
  return (
    // biome-ignore lint/a11y/useSemanticElements: it holds the buttons of the months
    <div
      ref={ref}
      role="button"
      tabIndex={0}
      aria-label={label}
      className={className}
      // Where a click ends the following, the next row comes under the pointer.
      onClick={(event) => isSecondHalf(event) || onSelect(false)}
      onKeyDown={chooseByKey}
    >
      {children}
    </div>
  );
}
