import { type RefObject, useEffect, useLayoutEffect, useMemo, useRef } from 'react';
import type { DeskGrid } from '../engine/desk-grid';
import { SplitDrag, type SplitView, splitSomewhere } from '../split-drag';
import type { GroupActions } from './group-actions';

interface View extends SplitView {
  readonly onInteraction: (active: boolean) => void;
}

/** What the groups of a tab can ask for; the same object as long as the tab is shown. */
export function useGroupActions(desk: RefObject<DeskGrid | null>, view: View): GroupActions {
  const latest = useRef(view);
  useEffect(() => {
    latest.current = view;
  });
  const drag = useRef<SplitDrag>(null);

  // Nothing is moved in a tab that has been left. The grid is still there: this hook comes before its own.
  useLayoutEffect(
    () => () => {
      if (!drag.current) return;
      drag.current.cancel();
      drag.current = null;
      latest.current.onInteraction(false);
    },
    [],
  );

  return useMemo(
    () => ({
      split: (groupId, memberId) => splitSomewhere(latest.current, groupId, memberId),
      beginSplitDrag: (groupId, memberId) => {
        if (!desk.current) return;
        latest.current.onInteraction(true);
        drag.current = new SplitDrag(desk.current, latest.current, groupId, memberId);
      },
      moveSplitDrag: (ghost) => drag.current?.move(ghost),
      dropSplitDrag: () => {
        if (!drag.current) return;
        drag.current.drop();
        drag.current = null;
        latest.current.onInteraction(false);
      },
    }),
    [desk],
  );
}
