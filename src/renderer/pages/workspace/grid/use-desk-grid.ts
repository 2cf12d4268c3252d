import { type RefObject, useLayoutEffect, useRef } from 'react';
import { WORKSPACE_GRID, type WorkspaceTab } from '../../../ground/desk/tabs/workspace-tab';
import { type DeskView, watchGestures } from './desk-gestures';
import { DeskGrid } from './engine/desk-grid';
import { toPlanningWidget } from './placement/widget-size';

/**
 * Lays the kit over the items on the canvas and keeps it in step with the tab. The canvas belongs to one tab for
 * its whole life, and so does the view.
 */
export function useDeskGrid(
  desk: RefObject<DeskGrid | null>,
  canvas: RefObject<HTMLElement | null>,
  { widgets }: WorkspaceTab,
  isReady: boolean,
  view: DeskView,
): void {
  const latest = useRef(view);
  useLayoutEffect(() => {
    latest.current = view;
  });

  useLayoutEffect(() => {
    const { current: area } = canvas;
    const element = area?.querySelector<HTMLElement>('.workspace-grid-stack');
    if (!area || !element) return;
    const grid = new DeskGrid(element);
    desk.current = grid;
    // The rows always fill the whole height.
    const fillHeight = () => void grid.cellHeight(area.clientHeight / WORKSPACE_GRID.row);
    fillHeight();
    const observer = new ResizeObserver(fillHeight);
    observer.observe(area);
    const stopWatching = watchGestures(grid, latest);
    return () => {
      stopWatching();
      observer.disconnect();
      grid.destroy(false);
      desk.current = null;
    };
  }, [desk, canvas]);

  // Widgets write their settings at any time: that must not disturb a drag.
  const places = JSON.stringify(widgets.map(toPlanningWidget));
  useLayoutEffect(() => desk.current?.setItems(JSON.parse(places)), [desk, places]);
  useLayoutEffect(() => void desk.current?.setStatic(!isReady, true, false), [desk, isReady]);
}
