/*
 * Owns the ordered list of content panes, the separators between them and their place in the DOM,
 * with the time axis fixed at the end. Adding and removing change the list; sort() then orders it,
 * builds the separators anew and puts the containers in sequence, so it has to run before a new
 * pane shows up in the root. Updates and lookups go through the same list.
 */
import type { UpdateLevel } from '../constants';
import type { PaneOptions } from '../options';
import type { ChartFrame } from '../pane/chart-frame';
import { ContentPane } from '../pane/content-pane';
import type { DrawPane } from '../pane/pane';
import { SeparatorPane } from '../pane/separator-pane';
import type { XAxisPane } from '../pane/x-axis-pane';

type PaneStackNeeds = { chart: ChartFrame; root: HTMLElement; xAxisPane: XAxisPane };

/** The panes of a chart from the top down, and the separators above them. */
export class PaneStack {
  readonly #chart: ChartFrame;
  readonly #root: HTMLElement;
  readonly xAxisPane: XAxisPane;
  #contentPanes: ContentPane[] = [];
  /**
   * Keyed by the pane below the separator, so the top pane and the time axis have no entry.
   */
  #separators = new Map<DrawPane, SeparatorPane>();

  constructor({ chart, root, xAxisPane }: PaneStackNeeds) {
    this.#chart = chart;
    this.#root = root;
    this.xAxisPane = xAxisPane;
  }

  /**
   * The live array: add() pushes into it, while sort() and remove() put another in its place, so a
   * kept reference can become stale.
   */
  get contentPanes(): readonly ContentPane[] {
    return this.#contentPanes;
  }

  get separators(): ReadonlyMap<DrawPane, SeparatorPane> {
    return this.#separators;
  }

  /** The time axis is the last of them. */
  get panes(): DrawPane[] {
    return [...this.#contentPanes, this.xAxisPane];
  }

  find(paneId: string): DrawPane | null {
    return this.panes.find((pane) => pane.getId() === paneId) ?? null;
  }

  findContent(paneId: string): ContentPane | null {
    return this.#contentPanes.find((pane) => pane.getId() === paneId) ?? null;
  }

  /** It takes its place with the next sorting. */
  add(options: PaneOptions): ContentPane {
    const pane = new ContentPane(this.#chart, options);
    this.#contentPanes.push(pane);
    return pane;
  }

  remove(pane: ContentPane): void {
    this.#contentPanes = this.#contentPanes.filter((one) => one !== pane);
    pane.destroy();
  }

  sort(): void {
    // The sort is stable: panes of equal order stay in the sequence in which they were added.
    this.#contentPanes = this.#contentPanes.toSorted(
      (one, other) => one.getOptions().order - other.getOptions().order,
    );
    for (const separator of this.#separators.values()) separator.destroy();
    this.#separators = new Map();
    this.#contentPanes.forEach((pane, at) => {
      const above = this.#contentPanes[at - 1];
      // The separator gets a function instead of a list, so that a drag sees the panes as they are
      // at that moment.
      if (above) this.#separators.set(pane, new SeparatorPane(this.#chart, above, pane, () => this.panes));
    });
    // Appending a node that is already in the root moves it, so this one call both inserts new
    // containers and reorders the old ones.
    this.#root.append(
      ...this.panes.flatMap((pane) => {
        const separator = this.#separators.get(pane);
        return separator ? [separator.getContainer(), pane.getContainer()] : [pane.getContainer()];
      }),
    );
  }

  update(level: UpdateLevel): void {
    for (const pane of this.panes) this.updatePane(pane, level);
  }

  /** With its separator. */
  updatePane(pane: DrawPane, level: UpdateLevel): void {
    pane.update(level);
    this.#separators.get(pane)?.update(level);
  }

  /**
   * The time axis is destroyed too, although it was handed in from outside.
   */
  destroy(): void {
    for (const separator of this.#separators.values()) separator.destroy();
    for (const pane of this.panes) pane.destroy();
    this.#separators.clear();
    this.#contentPanes = [];
  }
}
