import './widget-frame.css';
import { memo, useRef } from 'react';
import { cn } from '@/ui/cn';
import { findWidgetFacts } from '../../../ground/desk/catalogue/widget-catalogue';
import type { WidgetGroup, WidgetMember } from '../../../ground/desk/tabs/workspace-tab';
import { useWidgetOrderShortcutStore } from '../../../shared/order-tickets/order-keys/widget-order-shortcuts';
import { WIDGET_FRAME_CLASS } from './frame-classes';
import { useWidgetControls } from './use-widget-controls';
import { useWidgetRemoval } from './use-widget-removal';
import { WidgetBody } from './WidgetBody';
import { WidgetDragHandle } from './WidgetDragHandle';

interface Props {
  widget: WidgetMember;
  /** False until the grid is ready; the body shows its skeleton. */
  contentReady?: boolean;
  /** What this frame would become if the widget that is held above it were dropped. */
  previewGroup?: WidgetGroup | null;
  /** The widget is one of several in a frame, whose tab bar then carries its controls. */
  grouped?: boolean;
}

/** One widget of the desk with all that surrounds it. */
export const WidgetWrapper = memo(function WidgetWrapper({
  widget,
  contentReady = true,
  previewGroup = null,
  grouped = false,
}: Props) {
  const frame = useRef<HTMLElement>(null);
  const controls = useWidgetControls(widget, grouped);
  const remove = useWidgetRemoval(widget.id, frame);
  const isKnown = findWidgetFacts(widget.type) !== undefined;

  const hasOrderKeys = useWidgetOrderShortcutStore(({ focusedWidgetId }) => focusedWidgetId === widget.id);

  // The keys for buying and selling trade the instrument of the widget that was last pressed or tabbed into.
  const takeOrderKeys = () => {
    if (isKnown) useWidgetOrderShortcutStore.getState().focusWidget(widget.id);
  };
  return (
    <section
      ref={frame}
      aria-label={findWidgetFacts(widget.type)?.label}
      className={cn(
        WIDGET_FRAME_CLASS,
        'group/widget relative flex size-full flex-col overflow-hidden bg-card text-card-foreground select-text',
        !grouped && 'rounded-md border',
        hasOrderKeys && 'outline -outline-offset-1 outline-primary/70',
        previewGroup && 'border-primary ring-1 ring-primary shadow-float',
      )}
      onPointerDownCapture={takeOrderKeys}
      onKeyUp={({ key }) => {
        if (key === 'Tab') takeOrderKeys();
      }}
    >
      {!grouped && (
        <WidgetDragHandle widget={widget} controls={controls} onRemove={remove} previewGroup={previewGroup} />
      )}
      <div className="min-h-0 flex-1">
        <WidgetBody type={widget.type} contentReady={contentReady} body={controls.props} />
      </div>
      {previewGroup && (
        <div aria-hidden="true" className="pointer-events-none absolute inset-0 bg-primary/8" />
      )}
    </section>
  );
});
