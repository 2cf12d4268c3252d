import { Combine, EllipsisVertical, Trash2, Ungroup } from 'lucide-react';
import { type ReactNode, use, useRef } from 'react';
import { Button } from '@/ui/Button';
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@/ui/DropdownMenu';
import { OpenAddWidgetPanelContext } from './open-add-widget-panel';

interface Props {
  /** The widget, or the group as a whole. */
  widgetId: string;
  ariaLabel: string;
  onRemove: () => void;
  removeLabel?: string;
  /** Takes the widget out of its group. */
  onSplit?: () => void;
  /** Whether a new widget may be put into this frame. */
  allowInsert?: boolean;
  align?: 'start' | 'end';
  /** In place of the button with three dots. */
  trigger?: ReactNode;
  /** The widget's own entries. */
  children?: ReactNode;
}

/** The menu of a widget or of a group of widgets. */
export function WidgetChromeMenuButton({
  widgetId,
  ariaLabel,
  onRemove,
  removeLabel = '删除组件',
  onSplit,
  allowInsert = true,
  align = 'end',
  trigger,
  children,
}: Props) {
  const openAddWidgetPanel = use(OpenAddWidgetPanelContext);
  const opensPanel = useRef(false);
  const canInsert = allowInsert && !onSplit && openAddWidgetPanel !== null;
  return (
    <DropdownMenu modal={false}>
      <DropdownMenuTrigger asChild>
        {trigger ?? (
          <Button variant="ghost" size="icon-mini" aria-label={ariaLabel} className="text-muted-foreground">
            <EllipsisVertical />
          </Button>
        )}
      </DropdownMenuTrigger>
      <DropdownMenuContent
        align={align}
        onCloseAutoFocus={(event) => {
          // The panel that opens keeps the focus.
          if (opensPanel.current) event.preventDefault();
          opensPanel.current = false;
        }}
      >
        {children}
        {onSplit && (
          <DropdownMenuItem onSelect={onSplit}>
            <Ungroup />
            移出组合
          </DropdownMenuItem>
        )}
        {canInsert && (
          <DropdownMenuItem
            onSelect={() => {
              opensPanel.current = true;
              openAddWidgetPanel(widgetId);
            }}
          >
            <Combine />
            合并组件
          </DropdownMenuItem>
        )}
        <DropdownMenuSeparator className="first:hidden" />
        <DropdownMenuItem variant="destructive" onSelect={onRemove}>
          <Trash2 />
          {removeLabel}
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  );
}
