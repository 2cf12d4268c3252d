import { useEffect, useRef } from 'react';
import { usePrefersReducedMotion } from '@/components/decorative/use-prefers-reduced-motion';
import { startFluid } from './fluid-canvas';

const STILL_PICTURE =
  'radial-gradient(ellipse at 70% 48%, var(--hero-light) 0%, var(--hero-sky) 42%, var(--hero-ground) 85%, var(--hero-edge) 100%)';
/** The picture melts into the page below. */
const FADE = 'linear-gradient(to bottom, black 55%, transparent)';

/** Slowly moving colours behind the title. */
export function HeroFluidBackground() {
  const isStill = usePrefersReducedMotion();
  return (
    <div
      aria-hidden="true"
      className="pointer-events-none absolute inset-0 overflow-hidden"
      style={{ background: STILL_PICTURE, maskImage: FADE }}
    >
      <FluidCanvas key={String(isStill)} isStill={isStill} />
      <div className="absolute inset-0 bg-code-ground/40" />
    </div>
  );
}

/** A canvas gives its context back only once, so each start has a new one. */
function FluidCanvas({ isStill }: { isStill: boolean }) {
  const place = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const canvas = document.createElement('canvas');
    canvas.className = 'size-full transition-opacity duration-[1800ms] ease-out';
    canvas.style.opacity = '0';
    place.current?.append(canvas);
    const end = startFluid(canvas, isStill);
    return () => {
      end();
      canvas.remove();
    };
  }, [isStill]);
  return <div ref={place} className="absolute inset-0" />;
}
