/**
 * The scene's box: x from -1 to 1 along the strikes, z from -1 to 1 along the days to expiry, y upwards from the floor
 * at 0.
 */
export const SURFACE_LAYOUT = {
  /** The tallest bar of open interest. */
  oiAxisMaxHeight: 0.15,
  /** Where the lowest volatility lies above the floor, and how far the highest above that. */
  volAxisBaseHeight: 0.18,
  volAxisHeight: 0.76,
  /** The data keep clear of the box's edges. */
  xScale: 0.95,
  zScale: 0.9,
} as const;

/** The upright axes stand at the two ends of the strikes. */
export const VOL_AXIS_X = 1;
export const OI_AXIS_X = -1;
export const VOL_AXIS_TOP = SURFACE_LAYOUT.volAxisBaseHeight + SURFACE_LAYOUT.volAxisHeight;

export interface SurfaceDomain {
  readonly minStrike: number;
  readonly maxStrike: number;
  readonly minDays: number;
  readonly maxDays: number;
  readonly minVol: number;
  readonly maxVol: number;
  readonly maxOi: number;
}

type Mapping = (value: number) => number;

/** Between figures of the market and places in the scene. */
export interface SurfaceMappings {
  readonly strikeToX: Mapping;
  readonly xToStrike: Mapping;
  readonly daysToZ: Mapping;
  readonly zToDays: Mapping;
  readonly volToY: Mapping;
  readonly yToVol: Mapping;
}

/** A single value lies at the lower end. */
function createLinearMapping(
  inputMin: number,
  inputMax: number,
  outputMin: number,
  outputMax: number,
): { toOutput: Mapping; toInput: Mapping } {
  const inputSpan = inputMax - inputMin || 1;
  const outputSpan = outputMax - outputMin;
  return {
    toOutput: (value) => outputMin + ((value - inputMin) / inputSpan) * outputSpan,
    toInput: (value) => inputMin + ((value - outputMin) / outputSpan) * inputSpan,
  };
}

export function createSurfaceMappings(domain: SurfaceDomain, layout = SURFACE_LAYOUT): SurfaceMappings {
  const { xScale, zScale, volAxisBaseHeight, volAxisHeight } = layout;
  const x = createLinearMapping(domain.minStrike, domain.maxStrike, -xScale, xScale);
  const z = createLinearMapping(domain.minDays, domain.maxDays, -zScale, zScale);
  const y = createLinearMapping(
    domain.minVol,
    domain.maxVol,
    volAxisBaseHeight,
    volAxisBaseHeight + volAxisHeight,
  );
  return {
    strikeToX: x.toOutput,
    xToStrike: x.toInput,
    daysToZ: z.toOutput,
    zToDays: z.toInput,
    volToY: y.toOutput,
    yToVol: y.toInput,
  };
}
