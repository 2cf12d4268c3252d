import type { LayoutPatch, WorkspaceItem } from './workspace-tab';

/** Puts top-level items in their new places. What stays where it is remains the very same object. */
export function applyLayoutPatches(
  widgets: readonly WorkspaceItem[],
  patches: readonly LayoutPatch[],
): readonly WorkspaceItem[] {
  const patchById = new Map(patches.map((patch) => [patch.i, patch]));
  const patched = widgets.map((item) => {
    const patch = patchById.get(item.id);
    if (!patch) return item;
    const { x, y, w, h } = patch;
    const { layout } = item;
    if (layout.x === x && layout.y === y && layout.w === w && layout.h === h) return item;
    return { ...item, layout: { ...layout, x, y, w, h } };
  });
  return patched.every((item, index) => item === widgets[index]) ? widgets : patched;
}
