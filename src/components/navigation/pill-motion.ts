/** A spring that settles within its 0.35 s, overshooting a little. */
const SPRING: KeyframeAnimationOptions = {
  duration: 350,
  easing:
    'linear(0, 0.046, 0.153, 0.288, 0.428, 0.558, 0.672, 0.767, 0.842, 0.9, 0.942, 0.972, 0.992, 1.005, 1.011, 1.015, 1.015, 1.014, 1.012, 1.01, 1)',
};

/** Lets a pill that already fills its new tab arrive there from the old one. */
export function slidePill(pill: HTMLElement, from: HTMLElement, to: HTMLElement): void {
  if (!pill.animate || matchMedia('(prefers-reduced-motion: reduce)').matches) return;
  const left = from.offsetLeft - to.offsetLeft;
  const right = to.offsetLeft + to.offsetWidth - from.offsetLeft - from.offsetWidth;
  pill.animate(
    [
      { left: `${left}px`, right: `${right}px` },
      { left: '0px', right: '0px' },
    ],
    SPRING,
  );
}
