import { Fragment, type ReactNode } from 'react';
import { Kbd, KbdGroup } from '@/ui/Kbd';
import { getKeyboardShortcutKeys, type KeyboardShortcut } from './keyboard-shortcuts';

/** How many leading keys all lists have in common; the last key of a list is its own. */
export function sharedPrefixLength(lists: readonly (readonly string[])[]): number {
  const [first = []] = lists;
  const shortest = Math.min(...lists.map((list) => list.length));
  const differs = first.findIndex(
    (label, index) => index >= shortest - 1 || lists.some((list) => list[index] !== label),
  );
  return Math.max(differs, 0);
}

const Plus = () => <span className="text-muted-foreground">+</span>;

type ShortcutKeysProps = {
  shortcuts: KeyboardShortcut | readonly KeyboardShortcut[];
  className?: string;
  kbdClassName?: string;
};

/** The keys of a shortcut as caps; shortcuts that begin alike share their first caps. */
export function ShortcutKeys({ shortcuts, className, kbdClassName }: ShortcutKeysProps) {
  const lists = [shortcuts].flat().map(getKeyboardShortcutKeys);
  const [only] = lists;
  if (!only) return null;

  const cap = (label: string): ReactNode => (
    <Kbd key={label} className={kbdClassName}>
      {label}
    </Kbd>
  );
  if (lists.length === 1) {
    return (
      <KbdGroup className={className}>
        {only.map((label, index) => (
          <Fragment key={label}>
            {index > 0 && <Plus />}
            {cap(label)}
          </Fragment>
        ))}
      </KbdGroup>
    );
  }

  const shared = sharedPrefixLength(lists);
  return (
    <KbdGroup className={className}>
      {only.slice(0, shared).map(cap)}
      {shared > 0 && <Plus />}
      {lists.map((list) => (
        <Fragment key={list.join()}>{list.slice(shared).map(cap)}</Fragment>
      ))}
    </KbdGroup>
  );
}
