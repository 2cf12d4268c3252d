/*
 * Builds the title bar of a widget that stands alone in its frame: link switch, name, the type's
 * own controls and the menu. While another widget is held above the frame, the preview tabs
 * replace all but the switch. The bar carries the class for dragging, and each group of controls
 * sits in a ControlArea, whose class exempts it from dragging.
 */
import type { ReactNode } from 'react';
import { cn } from '@/ui/cn';
import { findWidgetFacts } from '../../../ground/desk/catalogue/widget-catalogue';
import type { WidgetGroup, WidgetMember } from '../../../ground/desk/tabs/workspace-tab';
import { WIDGET_CONTROLS_CLASS, WIDGET_TITLEBAR_CLASS } from './frame-classes';
import { LinkToggle } from './LinkToggle';
import { MergePreviewTabs, UNKNOWN_WIDGET_LABEL } from './MergePreviewTabs';
import type { WidgetControls } from './use-widget-controls';
import { WidgetChromeMenuButton } from './WidgetChromeMenuButton';
import { WidgetHeaderControls, WidgetMenuItems } from './WidgetHeaderControls';

/**
 * Anything clickable added to the bar belongs in one of these; outside, pressing it would count as
 * taking hold of the widget.
 */
const ControlArea = ({ className, children }: { className?: string; children: ReactNode }) => (
  <span className={cn(WIDGET_CONTROLS_CLASS, 'flex shrink-0 cursor-auto items-center gap-1', className)}>
    {children}
  </span>
);

/** Where not even two characters fit, the name moves to a second line, which is out of sight. */
const WidgetName = ({ children }: { children: string }) => (
  <span className="flex h-lh min-w-0 shrink-[999999] flex-wrap overflow-hidden text-xs font-semibold">
    <span className="h-lh w-0" />
    <span className="min-w-6 flex-1 truncate">{children}</span>
  </span>
);

interface Props {
  widget: WidgetMember;
  /**
   * The link part feeds LinkToggle, while the inner props go to the controls and menu entries of
   * the widget type.
   */
  controls: WidgetControls;
  onRemove: () => void;
  /** Shown in place of the name, and of the controls and the menu. */
  previewGroup: WidgetGroup | null;
}

/** The widget is dragged by this bar. */
export function WidgetDragHandle({ widget, controls, onRemove, previewGroup }: Props) {
  // Left undefined for an unknown type, because the two uses fall back differently: the name to
  // UNKNOWN_WIDGET_LABEL, the menu's label to '组件菜单'.
  const label = findWidgetFacts(widget.type)?.label;
  const header = { type: widget.type, controls: controls.props };
  // The bar is the container that the centre controls measure: below 34rem they leave the middle
  // and line up after the name, so they can't cover it. When space runs short the name gives way
  // first, its shrink factor of 999999 outweighing the 1 of the end area.
  return (
    <div
      className={cn(
        WIDGET_TITLEBAR_CLASS,
        '@container/titlebar relative flex h-8 shrink-0 cursor-grab items-center gap-2 border-b pr-1 pl-2 select-none active:cursor-grabbing',
      )}
    >
      {controls.hasSwitch && (
        <ControlArea className="-ml-1 h-full border-r border-line pr-1">
          <LinkToggle {...controls} />
        </ControlArea>
      )}
      {previewGroup ? (
        <MergePreviewTabs group={previewGroup} />
      ) : (
        <>
          <WidgetName>{label ?? UNKNOWN_WIDGET_LABEL}</WidgetName>
          <ControlArea className="empty:hidden">
            <WidgetHeaderControls at="title" {...header} />
          </ControlArea>
          <ControlArea className="absolute left-1/2 -translate-x-1/2 empty:hidden @max-[34rem]/titlebar:static @max-[34rem]/titlebar:translate-none">
            <WidgetHeaderControls at="center" {...header} />
          </ControlArea>
          {/* Narrows only when nothing is left of the name. */}
          <ControlArea className="ml-auto min-w-0 shrink">
            <WidgetHeaderControls at="end" {...header} />
            <WidgetChromeMenuButton
              widgetId={widget.id}
              ariaLabel={`${label ?? '组件'}菜单`}
              onRemove={onRemove}
            >
              <WidgetMenuItems {...header} />
            </WidgetChromeMenuButton>
          </ControlArea>
        </>
      )}
    </div>
  );
}
