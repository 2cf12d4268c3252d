/** What lies under the pointer: a point of the surface, or a bar of open interest. */
export interface SurfaceHoverInfo {
  /** The pointer, in pixels of the view from its top left corner. */
  readonly x: number;
  readonly y: number;
  readonly strike: number;
  readonly daysToExpiry: number;
  readonly vol: number;
  /** In lots; unknown between the strikes and expiries of the market. */
  readonly putOi: number | undefined;
  readonly callOi: number | undefined;
}

export type HoverHandler = (hovered: SurfaceHoverInfo | undefined) => void;
