import { useState } from 'react';
import { DropdownMenuItem } from '@/ui/DropdownMenu';
import { KeyboardShortcutsDialog } from '../../../ground/shortcuts/KeyboardShortcutsDialog';
import type { KeyboardShortcutId } from '../../../ground/shortcuts/keyboard-shortcuts';
import { HelpMenuFrame, type HelpMenuFrameProps } from './HelpMenuFrame';

type HelpMenuShellProps = HelpMenuFrameProps & { shortcuts?: readonly KeyboardShortcutId[] };

/** The help menu, which lists keyboard shortcuts only where it is given some. */
export function ClientHelpMenuShell({ shortcuts = [], ...frame }: HelpMenuShellProps) {
  return shortcuts.length > 0 ? (
    <HelpMenuWithShortcuts shortcuts={shortcuts} {...frame} />
  ) : (
    <HelpMenuFrame {...frame} />
  );
}

function HelpMenuWithShortcuts({ shortcuts = [], ...frame }: HelpMenuShellProps) {
  const [open, setOpen] = useState(false);
  return (
    <HelpMenuFrame
      {...frame}
      shortcutItem={<DropdownMenuItem onSelect={() => setOpen(true)}>键盘快捷键</DropdownMenuItem>}
      shortcutDialog={<KeyboardShortcutsDialog open={open} onOpenChange={setOpen} shortcuts={shortcuts} />}
    />
  );
}
