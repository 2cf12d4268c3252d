import { expect, test } from 'vitest';
import { WIDGETS } from '../../../ground/desk/catalogue/widget-catalogue';
import { WORKSPACE_GRID } from '../../../ground/desk/tabs/workspace-tab';
import { isInside, overlaps, type PlacedRect } from './placement/cells';
import { planMakeRoom } from './placement/make-room';
import type { RoomRect } from './placement/pack-resize';
import { planWidgetPlacement } from './placement/plan-placement';
import { planWidgetPlacementAt } from './placement/plan-placement-at';

/** The same numbers from 0 up to `limit` for the same seed. */
function randomNumbers(seed: number) {
  let state = seed;
  return (limit: number) => {
    state = (Math.imul(state, 1_664_525) + 1_013_904_223) >>> 0;
    return Math.floor((state / 2 ** 32) * limit);
  };
}

const apply = (desk: readonly RoomRect[], places: readonly PlacedRect[]): RoomRect[] =>
  desk.map((widget) => ({ ...widget, ...places.find(({ id }) => id === widget.id) }));

const findFault = (desk: readonly RoomRect[]) =>
  desk.find(
    (widget, index) =>
      !isInside(widget, WORKSPACE_GRID) ||
      widget.w < widget.minW ||
      widget.h < widget.minH ||
      desk.slice(index + 1).some((other) => overlaps(widget, other)),
  );

test.each([1, 2, 3, 4])('no widget is lost, covered or too small after many steps (%d)', (seed) => {
  const random = randomNumbers(seed);
  let desk: RoomRect[] = [];
  for (let step = 0; step < 120; step += 1) {
    const widgets = desk.map(({ id, ...layout }) => ({ id, layout }));
    const widget = desk[random(desk.length)];
    if (!widget || random(4) === 0) {
      const { defaultSize, minSize } = WIDGETS[random(WIDGETS.length)] ?? WIDGETS[0]!;
      const added = { id: `${step}`, layout: { ...defaultSize, minW: minSize.w, minH: minSize.h } };
      const cell = { x: random(24), y: random(24) };
      const result =
        random(2) === 0
          ? planWidgetPlacement(widgets, added)
          : planWidgetPlacementAt(widgets, added, cell, widget?.id ?? '');
      if (!result.ok) continue;
      desk = apply(desk, result.plan.resizedLayouts);
      desk.push({ ...result.plan.newLayout, minW: minSize.w, minH: minSize.h });
    } else if (random(8) === 0) {
      desk = desk.filter((other) => other !== widget);
    } else {
      // A drag of any edge or corner: the opposite ones stay.
      const right = widget.x + widget.w;
      const bottom = widget.y + widget.h;
      const x = random(2) === 0 ? widget.x : random(right - widget.minW + 1);
      const y = random(2) === 0 ? widget.y : random(bottom - widget.minH + 1);
      const w = x === widget.x ? widget.minW + random(24 - x - widget.minW + 1) : right - x;
      const h = y === widget.y ? widget.minH + random(24 - y - widget.minH + 1) : bottom - y;
      const others = desk.filter((other) => other !== widget);
      const plan = planMakeRoom(widget, { x, y, w, h }, others, WORKSPACE_GRID);
      if (plan) desk = apply(desk, [plan.moving, ...plan.blockers]);
    }
    expect(findFault(desk), `step ${step}`).toBeUndefined();
  }
  expect(desk.length).toBeGreaterThan(2);
});
