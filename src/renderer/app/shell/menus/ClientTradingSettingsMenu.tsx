import { SlidersHorizontalIcon } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import {
  DropdownMenuItem,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
} from '@/ui/DropdownMenu';
import { KeyboardShortcutsDialog } from '../../../ground/shortcuts/KeyboardShortcutsDialog';
import type { KeyboardShortcutId } from '../../../ground/shortcuts/keyboard-shortcuts';

const SHORTCUTS: readonly KeyboardShortcutId[] = [
  'search',
  'prevWatchlist',
  'nextWatchlist',
  'buy',
  'sell',
  'submitOrder',
  'closeOrderPanel',
];

type ClientTradingSettingsMenuProps = {
  /** Takes the submenu into the menu that it belongs to. */
  children: (submenu: ReactNode) => ReactNode;
};

export function ClientTradingSettingsMenu({ children }: ClientTradingSettingsMenuProps) {
  const [open, setOpen] = useState(false);
  return (
    <>
      {children(
        <DropdownMenuSub>
          <DropdownMenuSubTrigger>
            <SlidersHorizontalIcon />
            交易设置
          </DropdownMenuSubTrigger>
          <DropdownMenuSubContent>
            <DropdownMenuItem onSelect={() => setOpen(true)}>键盘快捷键</DropdownMenuItem>
          </DropdownMenuSubContent>
        </DropdownMenuSub>,
      )}
      <KeyboardShortcutsDialog open={open} onOpenChange={setOpen} shortcuts={SHORTCUTS} />
    </>
  );
}
