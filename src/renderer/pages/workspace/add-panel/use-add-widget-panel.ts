import { useCallback, useRef, useState } from 'react';
import { type AddWidget, REFUSE_WIDGET } from '../grid/add-widget';

/** The menu from which the panel was opened still closes, which would take the panel along. */
const DISMISS_GUARD_MS = 200;

export interface AddWidgetPanel {
  readonly isOpen: boolean;
  /** The type that is pointed at: the grid shows where it would go. */
  readonly previewType: string | null;
  /** The widget into whose frame the next one goes. */
  readonly mergeTargetId: string | null;
  readonly open: (mergeTargetId?: string) => void;
  readonly requestOpen: (isOpen: boolean) => void;
  readonly setPreviewType: (type: string | null) => void;
  readonly add: AddWidget;
  /** The grid hands over how it adds a widget, and takes it back when it can't. */
  readonly registerAdd: (add: AddWidget) => void;
}

/** The state of the panel for adding widgets, for whoever shows it beside a grid. */
export function useAddWidgetPanel(): AddWidgetPanel {
  const [isOpen, setOpen] = useState(false);
  const [previewType, setPreviewType] = useState<string | null>(null);
  const [mergeTargetId, setMergeTargetId] = useState<string | null>(null);
  const addToGrid = useRef(REFUSE_WIDGET);
  const ignoreDismissUntil = useRef(0);

  const open = useCallback((targetId?: string) => {
    ignoreDismissUntil.current = performance.now() + DISMISS_GUARD_MS;
    setMergeTargetId(targetId ?? null);
    setOpen(true);
  }, []);

  const close = () => {
    setMergeTargetId(null);
    setPreviewType(null);
    setOpen(false);
  };

  return {
    isOpen,
    previewType: isOpen ? previewType : null,
    mergeTargetId: isOpen ? mergeTargetId : null,
    open,
    requestOpen: (wanted) => {
      if (wanted) setOpen(true);
      else if (performance.now() >= ignoreDismissUntil.current) close();
    },
    setPreviewType,
    add: (type) => {
      const result = addToGrid.current(type);
      if (result.ok && mergeTargetId !== null) close();
      return result;
    },
    registerAdd: useCallback((add: AddWidget) => {
      addToGrid.current = add;
    }, []),
  };
}
