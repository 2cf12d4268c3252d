import type { Indicator, Overlay } from './contract';

/** Kinds of indicators and drawings by name. Whoever defines one enters it here when it is loaded. */
export const indicatorClasses = new Map<string, new () => Indicator>();
export const overlayClasses = new Map<string, new () => Overlay>();
