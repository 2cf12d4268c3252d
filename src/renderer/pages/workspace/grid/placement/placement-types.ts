import type { WidgetLayout } from '../../../../ground/desk/tabs/workspace-tab';
import type { CellRect, PlacedRect } from './cells';

/** What stands on the grid, groups included. Without a least size it doesn't shrink. */
export interface PlanningWidget {
  readonly id: string;
  readonly layout: WidgetLayout;
}

/** What is to be placed: `w` and `h` are the wanted size, `minW` and `minH` the smallest one that will do. */
export interface NewWidget {
  readonly id: string;
  readonly layout: Pick<WidgetLayout, 'w' | 'h' | 'minW' | 'minH'>;
}

export interface PlacementPlan {
  readonly newLayout: PlacedRect;
  /** The widgets that have to change for it, with their new places. */
  readonly resizedLayouts: readonly PlacedRect[];
}

export type PlacementResult =
  { readonly ok: true; readonly plan: PlacementPlan } | { readonly ok: false; readonly reason: 'no_space' };

/** One way to make room, and how much it asks of the others. */
export interface Candidate {
  readonly rect: CellRect;
  readonly resized: readonly PlacedRect[];
  readonly cost: number;
}

export const leastWidth = ({ minW, w }: Pick<WidgetLayout, 'w' | 'minW'>) => minW ?? w;
export const leastHeight = ({ minH, h }: Pick<WidgetLayout, 'h' | 'minH'>) => minH ?? h;
