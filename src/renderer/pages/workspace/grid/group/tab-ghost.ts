import { elementScale } from '@/ui/page-scale';
import { WIDGET_FRAME_CLASS } from '../../frame/frame-classes';

/** The frame of the widget to which a tab belongs. */
export function getGroupMemberFrame(tab: HTMLElement): HTMLElement | null {
  const { widgetId } = tab.dataset;
  const slots = tab.closest('.group-nested-grid')?.children ?? [];
  const slot = [...slots].find(
    (element) => element.matches('.group-nested-item') && element.getAttribute('gs-id') === widgetId,
  );
  return slot?.querySelector<HTMLElement>(`.${WIDGET_FRAME_CLASS}`) ?? null;
}

/** A still picture of the widget, with a title bar of its own, to be dragged about on the window. */
export function createGroupTabDragHelper(tab: HTMLElement): HTMLElement {
  const ghost = document.createElement('div');
  ghost.className = 'widget-group-tab-drag-helper';
  const card = document.createElement('div');
  // The window is not scaled, the page is.
  card.style.zoom = String(elementScale(tab));
  card.append(createDragHelperTitlebar(tab.textContent.trim()));
  const frame = getGroupMemberFrame(tab);
  if (frame) card.append(copyOf(frame));
  ghost.append(card);
  return ghost;
}

function createDragHelperTitlebar(label: string): HTMLElement {
  const bar = document.createElement('div');
  bar.textContent = label;
  return bar;
}

/** A copied canvas is empty until it is painted. */
function copyOf(frame: HTMLElement): Node {
  const copy = frame.cloneNode(true) as HTMLElement;
  const canvases = copy.querySelectorAll('canvas');
  for (const [index, canvas] of frame.querySelectorAll('canvas').entries()) {
    if (canvas.width > 0 && canvas.height > 0) canvases[index]?.getContext('2d')?.drawImage(canvas, 0, 0);
  }
  return copy;
}
