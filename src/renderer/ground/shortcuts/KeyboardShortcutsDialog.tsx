import { Dialog, DialogContent, DialogTitle } from '@/ui/Dialog';
import { KEYBOARD_SHORTCUTS, type KeyboardShortcut, type KeyboardShortcutId } from './keyboard-shortcuts';
import { ShortcutKeys } from './ShortcutKeys';

type KeyboardShortcutsDialogProps = {
  open: boolean;
  onOpenChange: (open: boolean) => void;
  shortcuts: readonly KeyboardShortcutId[];
};

/** What the given shortcuts do, group by group. */
export function KeyboardShortcutsDialog({ open, onOpenChange, shortcuts }: KeyboardShortcutsDialogProps) {
  const listed: KeyboardShortcut[] = shortcuts.map((id) => KEYBOARD_SHORTCUTS[id]);
  const groups = new Set(listed.map(({ group }) => group));
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent
        aria-describedby={undefined}
        className="max-h-[85%] w-[min(52rem,calc(100%-2rem))] max-w-none gap-0 p-0"
      >
        <DialogTitle className="border-b px-5 py-3">键盘快捷键</DialogTitle>
        <div className="grid gap-x-10 gap-y-6 p-5 sm:grid-cols-2">
          {[...groups].map((group) => (
            <section key={group}>
              <h3 className="mb-1 text-2xs text-muted-foreground">{group}</h3>
              <ul className="divide-y">
                {listed
                  .filter((shortcut) => shortcut.group === group)
                  .map((shortcut) => (
                    <li
                      key={shortcut.label}
                      className="flex min-h-12 items-center justify-between gap-4 text-sm"
                    >
                      {shortcut.label}
                      <ShortcutKeys shortcuts={shortcut} className="shrink-0 whitespace-nowrap" />
                    </li>
                  ))}
              </ul>
            </section>
          ))}
        </div>
      </DialogContent>
    </Dialog>
  );
}
