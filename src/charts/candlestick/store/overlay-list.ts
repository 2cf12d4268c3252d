/*
 * Holds finished overlays in one array per pane id and the overlay in progress in a separate
 * field. Adding, removing and sorting all go through `#set`, which stores a newly sorted array and
 * drops a pane that has become empty, so arrays already handed out by `ofPane` are not altered.
 */
import type { Overlay, OverlayFilter, ProgressOverlay } from '../contract';

/**
 * An `id` decides alone: with { id: 'a', groupId: 'g' }, overlay 'a' matches whatever its group.
 * Without one, group and name must both fit, and an empty filter matches everything.
 */
const matchesOverlay = (overlay: Overlay, { id, groupId, name }: OverlayFilter): boolean => {
  if (id !== undefined) return overlay.id === id;
  if (groupId !== undefined && overlay.groupId !== groupId) return false;
  return name === undefined || overlay.name === name;
};

/** The finished drawings by pane, each pane's in drawing order, and the one being placed. */
export class OverlayList {
  readonly #panes = new Map<string, Overlay[]>();
  progress: ProgressOverlay | null = null;

  ofPane(paneId?: string): Overlay[] {
    return paneId === undefined ? [...this.#panes.values()].flat() : (this.#panes.get(paneId) ?? []);
  }

  /** The pane does not matter for the one being placed. */
  find(filter: OverlayFilter): Overlay[] {
    const found = this.ofPane(filter.paneId).filter((overlay) => matchesOverlay(overlay, filter));
    const placing = this.progress?.overlay;
    return placing && matchesOverlay(placing, filter) ? [...found, placing] : found;
  }

  add(paneId: string, overlay: Overlay): void {
    this.#set(paneId, [...this.ofPane(paneId), overlay]);
  }

  remove(overlay: Overlay): void {
    if (this.progress?.overlay === overlay) {
      this.progress = null;
      return;
    }
    // Setting or deleting the current key while iterating a Map is allowed, and no pane is visited
    // twice.
    for (const [paneId, overlays] of this.#panes) {
      if (overlays.includes(overlay))
        this.#set(
          paneId,
          overlays.filter((one) => one !== overlay),
        );
    }
  }

  /**
   * Needed after a `zLevel` was changed on an overlay already held, as the order is otherwise
   * worked out only on writing.
   */
  sort(): void {
    for (const [paneId, overlays] of this.#panes) this.#set(paneId, overlays);
  }

  clear(): void {
    this.#panes.clear();
  }

  #set(paneId: string, overlays: Overlay[]): void {
    if (overlays.length === 0) this.#panes.delete(paneId);
    else
      this.#panes.set(
        paneId,
        overlays.toSorted((one, other) => one.zLevel - other.zLevel),
      );
  }
}
