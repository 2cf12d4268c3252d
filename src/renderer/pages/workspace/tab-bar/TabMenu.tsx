/*
 * Wraps a tab in a context menu whose entries do nothing but call back. Whether
 * `mainWindowActions` is given decides between the short menu, with renaming and saving as a
 * template, and the full one. If it is given without `onDetach`, the entry for a new window stays
 * visible but disabled, so the menu keeps its shape.
 */
import type { ReactNode } from 'react';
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
  /**
   * Shown with or without `mainWindowActions`; in the full menu it stands between opening in a new
   * window and the separator before closing.
   */
  onSaveAsTemplate: () => void;
  /** What a detached window leaves to the main one. */
  mainWindowActions?: { onDuplicate: () => void; onClose: () => void; onDetach: (() => void) | undefined };
}

/** What can be done with a tab, on a right click. */
export const TabMenu = ({ children, onRename, onSaveAsTemplate, mainWindowActions }: Props) => (
  <ContextMenu>
    <ContextMenuTrigger asChild>{children}</ContextMenuTrigger>
    <ContextMenuContent>
      <ContextMenuItem onSelect={onRename}>重命名</ContextMenuItem>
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
