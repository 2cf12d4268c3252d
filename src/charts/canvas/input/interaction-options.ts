type Switches<Name extends string> = Record<Name, boolean>;

export type ResolvedInteractionOptions = {
  handleScroll: Switches<'mouseDrag' | 'horzTouchDrag' | 'vertTouchDrag'>;
  handleScale: Switches<'mouseWheel' | 'pinch' | 'axisDrag'>;
  /** Friction is what a sixtieth of a second leaves of the speed. */
  kineticScroll: Switches<'touch' | 'mouse'> & { friction: number };
  /** A long press lets a finger move the crosshair, until it is lifted or until the next tap. */
  trackingMode: { enabled: boolean; longPressMs: number; exit: 'onTouchEnd' | 'onNextTap' };
  touchAction: string;
};

export type InteractionOptions = {
  [Group in keyof ResolvedInteractionOptions]?: ResolvedInteractionOptions[Group] extends object
    ? Partial<ResolvedInteractionOptions[Group]>
    : ResolvedInteractionOptions[Group];
};

const DEFAULTS: ResolvedInteractionOptions = {
  handleScroll: { mouseDrag: true, horzTouchDrag: true, vertTouchDrag: true },
  handleScale: { mouseWheel: true, pinch: true, axisDrag: true },
  kineticScroll: { touch: true, mouse: false, friction: 0.92 },
  trackingMode: { enabled: true, longPressMs: 400, exit: 'onNextTap' },
  touchAction: 'none',
};

export const DEFAULT_WHEEL_ZOOM_SENSITIVITY = 0.15;

export function resolveInteractionOptions(given: InteractionOptions = {}): ResolvedInteractionOptions {
  const friction = given.kineticScroll?.friction ?? DEFAULTS.kineticScroll.friction;
  if (!(friction > 0 && friction < 1)) {
    throw new RangeError('interaction.kineticScroll.friction must be in (0, 1)');
  }
  const longPressMs = given.trackingMode?.longPressMs ?? DEFAULTS.trackingMode.longPressMs;
  if (!(Number.isFinite(longPressMs) && longPressMs > 0)) {
    throw new RangeError('interaction.trackingMode.longPressMs must be a positive finite number');
  }
  return {
    handleScroll: { ...DEFAULTS.handleScroll, ...given.handleScroll },
    handleScale: { ...DEFAULTS.handleScale, ...given.handleScale },
    kineticScroll: { ...DEFAULTS.kineticScroll, ...given.kineticScroll, friction },
    trackingMode: { ...DEFAULTS.trackingMode, ...given.trackingMode, longPressMs },
    touchAction: given.touchAction ?? DEFAULTS.touchAction,
  };
}
