import type { XAxisImp } from '../axis/x-axis';
import type { LayoutFlags } from '../contract';
import { RELAYOUT_VIEW } from '../layout/relayout';
import type { StoreImp } from '../store/store';
import { EventHandlerImp } from './event-handler';
import type { Fling } from './fling';
import { type HotkeyChart, handleHotkey } from './hotkeys';
import type { InputHandler } from './input-handler';
import { isKeyTarget, offerKeys } from './key-target';
import { createMouseGestures } from './mouse-gestures';
import { createPointerTargets, type PointerTargetsNeeds } from './pointer-targets';
import { createPresses } from './presses';
import { createTouchGestures } from './touch-gestures';

type RouterNeeds = Pick<PointerTargetsNeeds, 'areas' | 'redrawOverlays'> & {
  root: HTMLElement;
  store: StoreImp;
  movement: Pick<HotkeyChart, 'scrollByDistance' | 'zoomAtCoordinate'>;
  fling: Fling;
  getXAxis: () => XAxisImp;
  layout: (flags: LayoutFlags) => void;
};

/** Steers a chart by mouse, fingers and keys. Returns the end. */
export function routeEvents(needs: RouterNeeds): () => void {
  const { root, store, areas, fling, getXAxis, redrawOverlays } = needs;
  const yAxesScaled = () => needs.layout(RELAYOUT_VIEW);
  const targets = createPointerTargets({ store, areas, redrawOverlays });
  const presses = createPresses({ targets, store, getXAxis, yAxesScaled, redrawOverlays });
  const gestures = { targets, presses, fling, store, yAxesScaled, redrawOverlays };
  const mouse = createMouseGestures(gestures);
  const handler: InputHandler = {
    ...mouse,
    ...createTouchGestures(gestures),
    doubleTapEvent: mouse.mouseDoubleClickEvent,
  };
  const input = new EventHandlerImp(root, handler);
  const chart: HotkeyChart = {
    getHotKey: store.getHotKey,
    getBarSpace: store.getBarSpace,
    ...needs.movement,
  };
  const keyDown = (event: KeyboardEvent) => {
    if (isKeyTarget(root)) handleHotkey(chart, event);
  };
  offerKeys(root);
  document.addEventListener('keydown', keyDown);
  return () => {
    fling.stop();
    document.removeEventListener('keydown', keyDown);
    input.destroy();
  };
}
