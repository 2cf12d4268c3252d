import { type ReactNode, useRef } from 'react';
import {
  ContextMenu,
  ContextMenuContent,
  ContextMenuItem,
  ContextMenuSeparator,
  ContextMenuTrigger,
} from '@/ui/ContextMenu';

interface Props {
  /** The tab. */
  children: ReactNode;
  onRename: () => void;
  onSaveAsTemplate: () => void;
  /** What a detached window leaves to the main one. */
  mainWindowActions?: { onDuplicate: () => void; onClose: () => void; onDetach: (() => void) | undefined };
}

/** What can be done with a tab, on a right click. */
export function TabMenu({ children, onRename, onSaveAsTemplate, mainWindowActions }: Props) {
  const renames = useRef(false);
  return (
    <ContextMenu
      onOpenChange={(open) => {
        if (open) renames.current = false;
      }}
    >
      <ContextMenuTrigger asChild>{children}</ContextMenuTrigger>
      {/* The name's field takes the focus; the menu must not give it back to the tab. */}
      <ContextMenuContent onCloseAutoFocus={(event) => renames.current && event.preventDefault()}>
        <ContextMenuItem
          onSelect={() => {
            renames.current = true;
            onRename();
          }}
        >
          重命名
        </ContextMenuItem>
        {mainWindowActions && (
          <>
            <ContextMenuItem onSelect={mainWindowActions.onDuplicate}>复制</ContextMenuItem>
            <ContextMenuItem
              disabled={!mainWindowActions.onDetach}
              onSelect={() => mainWindowActions.onDetach?.()}
            >
              在新窗口打开
            </ContextMenuItem>
          </>
        )}
        <ContextMenuItem onSelect={onSaveAsTemplate}>保存为模板</ContextMenuItem>
        {mainWindowActions && (
          <>
            <ContextMenuSeparator />
            <ContextMenuItem variant="destructive" onSelect={mainWindowActions.onClose}>
              关闭
            </ContextMenuItem>
          </>
        )}
      </ContextMenuContent>
    </ContextMenu>
  );
}
