import type { PointerKind } from '@/charts/surface/pointer-tracker';

/** Where a pointer is. `x` and `y` count from the chart's corner, `plotX` from the plot's left edge. */
export interface PointerPlace {
  id: number;
  kind: PointerKind;
  x: number;
  y: number;
  plotX: number;
  /** Of the event, in milliseconds. */
  time: number;
}

/** Whoever took a press has the pointer to itself until it is released. */
export interface PointerParty {
  readonly cursor?: string;
  move(place: PointerPlace): void;
  /** `isCancelled`: the browser took the pointer away. */
  end(place: PointerPlace, isCancelled: boolean): void;
}

/** The drawings of a chart, as far as pointers and keys reach them. */
export interface DrawingInput {
  /** The next presses set the points of a new drawing. */
  readonly hasTool: boolean;
  readonly isIdle: boolean;
  /** 'handled': the press was meant for them, and nothing follows from it. */
  press(place: PointerPlace): PointerParty | 'handled' | undefined;
  cursorAt(place: PointerPlace): string | undefined;
  /** False when nothing was being drawn or moved. */
  cancel(): boolean;
  /** False when none is selected. */
  deleteSelected(): boolean;
}
