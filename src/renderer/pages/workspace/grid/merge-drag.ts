/*
 * Works out, while a widget is dragged, which single widget it would join if dropped now. Mouse
 * and key events switch merging on and off, the overlap in pixels picks the target, and a preview
 * is shown whenever that target changes. The listeners go on in the constructor and come off in
 * finish, so finish has to be called once for each drag.
 */
import { boxIn } from '@/ui/page-scale';
import { isWidgetGroup } from '../../../ground/desk/tabs/widget-members';
import type { WorkspaceItem } from '../../../ground/desk/tabs/workspace-tab';
import { getPixelOverlap } from './cell-pixels';
import type { DeskGrid } from './engine/desk-grid';
import { isRect, placeOf } from './engine/kit-node';
import { type MergePreview, previewMerge } from './merge-preview';
import type { PlacedRect } from './placement/cells';

/** The key let go a moment before the mouse button still means the merge. */
const MERGE_RELEASE_GRACE_MS = 300;

interface Desk {
  readonly grid: DeskGrid;
  readonly readItems: () => readonly WorkspaceItem[];
  readonly showPreview: (preview: MergePreview | null) => void;
}

export interface FinishedDrag {
  readonly sourceId: string;
  /** Null after an ordinary move. */
  readonly targetId: string | null;
  readonly start: readonly PlacedRect[];
}

const holdsModifier = ({ ctrlKey, metaKey }: Pick<MouseEvent, 'ctrlKey' | 'metaKey'>) => ctrlKey || metaKey;

/** Follows one dragged widget: with Control or Meta held it joins the widget that it covers most. */
export class MergeDrag {
  readonly #desk: Desk;
  readonly #sourceId: string;
  readonly #element: HTMLElement;
  readonly #start: readonly PlacedRect[];
  #isMerging: boolean;
  #targetId: string | null = null;
  #release: ReturnType<typeof setTimeout> | undefined;

  constructor(desk: Desk, sourceId: string, element: HTMLElement, event: MouseEvent) {
    this.#desk = desk;
    this.#sourceId = sourceId;
    this.#element = element;
    // The numbers are copied, so the drop can still tell the layout in which the drag began.
    this.#start = desk.readItems().map(({ id, layout: { x, y, w, h } }) => ({ id, x, y, w, h }));
    this.#isMerging = holdsModifier(event);
    // Listening in the capture phase means that an element further down cannot hide these events
    // by stopping them. Removal needs the same flag.
    document.addEventListener('mousemove', this.#follow, true);
    document.addEventListener('keydown', this.#readKey, true);
    document.addEventListener('keyup', this.#readKey, true);
  }

  /** Ends the tracking and tells what the drop means. */
  finish(): FinishedDrag {
    // Must be read before merging stops, since that sets the target to null.
    const finished = { sourceId: this.#sourceId, targetId: this.#targetId, start: this.#start };
    this.#stopMerging();
    document.removeEventListener('mousemove', this.#follow, true);
    document.removeEventListener('keydown', this.#readKey, true);
    document.removeEventListener('keyup', this.#readKey, true);
    return finished;
  }

  /**
   * A key let go outside the window sends no keyup, so each mouse move checks the modifiers as
   * well. During the grace time the target still follows the pointer.
   */
  readonly #follow = (event: MouseEvent): void => {
    if (holdsModifier(event)) this.#press();
    else if (this.#isMerging && this.#release === undefined) this.#letGo();
    else this.#findTarget();
  };

  readonly #readKey = (event: KeyboardEvent): void => {
    if (event.key === 'Escape') this.#stopMerging();
    if (event.key !== 'Control' && event.key !== 'Meta') return;
    // With both keys down, letting go of one leaves the other flag set and merging goes on.
    if (holdsModifier(event)) this.#press();
    else this.#letGo();
  };

  #press(): void {
    // Otherwise the timer of an earlier release would end the merge while the key is held again.
    clearTimeout(this.#release);
    this.#release = undefined;
    this.#isMerging = true;
    this.#findTarget();
  }

  #letGo(): void {
    if (this.#release !== undefined) return;
    // With a target at hand, a drop 200 ms after the key still merges; after 300 ms the target is
    // gone.
    if (this.#targetId === null) this.#stopMerging();
    else this.#release = setTimeout(() => this.#stopMerging(), MERGE_RELEASE_GRACE_MS);
  }

  #stopMerging(): void {
    clearTimeout(this.#release);
    this.#release = undefined;
    this.#isMerging = false;
    this.#desk.grid.engine.clearDragDecision();
    this.#aim(null);
  }

  #findTarget(): void {
    this.#aim(this.#isMerging ? this.#widgetBelow() : null);
  }

  #widgetBelow(): string | null {
    const { grid, readItems } = this.#desk;
    const candidates = new Set(
      readItems()
        .filter((item) => !isWidgetGroup(item))
        .map(({ id }) => id),
    );
    candidates.delete(this.#sourceId);
    // Measured from the element, because the engine keeps the dragged node at its start during a
    // merge.
    const dragged = boxIn(grid.el, this.#element);
    let best: string | null = null;
    let most = 0;
    for (const place of grid.engine.nodes.map(placeOf).filter(isRect)) {
      if (!candidates.has(place.id)) continue;
      const overlap = getPixelOverlap(dragged, grid.toPixels(place));
      // Starting from 0, a widget that is not covered is never chosen, and of two equal overlaps
      // the first stays.
      if (overlap > most) [best, most] = [place.id, overlap];
    }
    return best;
  }

  #aim(wantedId: string | null): void {
    if (wantedId === this.#targetId) return;
    const preview = wantedId === null ? null : previewMerge(this.#desk.readItems(), wantedId, this.#sourceId);
    const targetId = preview?.targetId ?? null;
    // A refused merge has no preview and counts as no target, so nothing is drawn again if there
    // was none before.
    if (targetId === this.#targetId) return;
    this.#targetId = targetId;
    this.#desk.showPreview(preview);
  }
}
