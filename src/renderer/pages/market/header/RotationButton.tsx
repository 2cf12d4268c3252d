import { PauseIcon, PlayIcon } from 'lucide-react';
import { useEffect, useEffectEvent, useRef } from 'react';

const ROTATE_MS = 8000;
const RING_RADIUS = 8;
const RING_LENGTH = 2 * Math.PI * RING_RADIUS;

interface Props {
  /** With each page the ring begins anew. */
  page: number;
  paused: boolean;
  /** Holds the ring for a while, as under the pointer. */
  held: boolean;
  onTogglePaused: () => void;
  onFull: () => void;
}

/** Its ring fills until the next page is due. */
export function RotationButton({ page, paused, held, onTogglePaused, onFull }: Props) {
  const ring = useRef<SVGCircleElement>(null);
  const filling = useRef<Animation>(undefined);
  const tellFull = useEffectEvent(onFull);
  // biome-ignore lint/correctness/useExhaustiveDependencies: it begins with the page
  useEffect(() => {
    const animation = ring.current?.animate([{ strokeDashoffset: RING_LENGTH }, { strokeDashoffset: 0 }], {
      duration: ROTATE_MS,
      // Nobody sees more steps, and each is painted.
      easing: 'steps(100)',
      fill: 'forwards',
    });
    if (!animation) return;
    animation.onfinish = () => tellFull();
    filling.current = animation;
    return () => animation.cancel();
  }, [page]);
  const stands = paused || held;
  // biome-ignore lint/correctness/useExhaustiveDependencies: the ring of the next page stands still, too
  useEffect(() => {
    if (stands) filling.current?.pause();
    else filling.current?.play();
  }, [stands, page]);

  const Icon = paused ? PlayIcon : PauseIcon;
  const circle = { cx: 10, cy: 10, r: RING_RADIUS, fill: 'none', strokeWidth: 2 };
  return (
    <button
      type="button"
      aria-label={paused ? '继续轮播' : '暂停轮播'}
      aria-pressed={paused}
      onClick={onTogglePaused}
      className="relative flex size-5 items-center justify-center text-muted-foreground hover:text-foreground"
    >
      <svg viewBox="0 0 20 20" aria-hidden="true" className="absolute inset-0 -rotate-90">
        <circle {...circle} stroke="var(--border)" />
        <circle
          {...circle}
          ref={ring}
          stroke="var(--primary-ink)"
          strokeLinecap="round"
          strokeDasharray={RING_LENGTH}
          strokeDashoffset={RING_LENGTH}
        />
      </svg>
      <Icon className="size-2 fill-current" />
    </button>
  );
}
