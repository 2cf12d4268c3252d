/*
 * Draws the members of a group as a row of small labels, with the active one highlighted. It is
 * display only: pointer events pass through to the title bar beneath.
 */
import { cn } from '@/ui/cn';
import { findWidgetFacts } from '../../../ground/desk/catalogue/widget-catalogue';
import type { WidgetGroup } from '../../../ground/desk/tabs/workspace-tab';

/**
 * The title bar uses this text too, so a type without facts reads the same there and in the
 * preview.
 */
export const UNKNOWN_WIDGET_LABEL = '未知组件';

/** The tabs that the frame will have once the widget above it is dropped. */
export function MergePreviewTabs({ group }: { group: WidgetGroup }) {
  return (
    <span className="pointer-events-none flex min-w-0 items-center gap-0.5">
      {group.members.map(({ id, type }) => (
        <span
          key={id}
          className={cn(
            'max-w-28 truncate rounded-sm px-1.5 py-0.5 text-xs',
            id === group.activeWidgetId
              ? 'bg-primary-soft font-semibold text-primary-ink'
              : 'text-muted-foreground',
          )}
        >
          {findWidgetFacts(type)?.label ?? UNKNOWN_WIDGET_LABEL}
        </span>
      ))}
    </span>
  );
}
