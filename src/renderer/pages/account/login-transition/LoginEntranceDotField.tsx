/*
 * Plays the entrance animation on a canvas that fills its parent, and reports once when it is
 * over. An effect sizes the canvas, computes the grid of anchors and runs a frame loop; in each
 * frame the geometry module says how large and bright the dots are, and the covered middle is
 * erased afterwards. Resizing replaces size and anchors between frames without restarting the
 * clock, while a new duration or colour scheme starts it afresh.
 */
import { useEffect, useEffectEvent, useRef } from 'react';
import { pixelRatioOf } from '@/charts/surface/pixel-ratio';
import type { ColorScheme } from '../../../ground/window/theme/themes';
import { createAnchors, createFrame, type DotFieldFrame, type Point, placeDot } from './dot-field-geometry';

interface LoginEntranceDotFieldProps {
  durationMs: number;
  onComplete: () => void;
  colorScheme: ColorScheme;
}

const MAX_PIXEL_RATIO = 2;

/** Lets the surface behind the canvas show through the ellipse, as if it were painted over the dots. */
function coverMiddle(
  context: CanvasRenderingContext2D,
  mask: NonNullable<DotFieldFrame['mask']>,
  centre: Point,
) {
  // The saved state brings back the pixel-ratio transform and normal compositing, without which
  // the next frame's dots would erase instead of paint.
  context.save();
  context.translate(centre.x, centre.y);
  // From here on one unit is a half-axis of the ellipse, so a circle of radius 1 and its gradient
  // come out as the ellipse.
  context.scale(mask.x, mask.y);
  const cover = context.createRadialGradient(0, 0, 0, 0, 0, 1);
  cover.addColorStop(0, `rgb(0 0 0 / ${mask.opacity})`);
  cover.addColorStop(0.78, `rgb(0 0 0 / ${0.96 * mask.opacity})`);
  cover.addColorStop(1, 'transparent');
  // Only the alpha of the fill matters now: at mask opacity 1 the centre is wiped out entirely, at
  // 0.78 of the way to the rim by 96 percent, at the rim not at all.
  context.globalCompositeOperation = 'destination-out';
  context.globalAlpha = 1;
  context.fillStyle = cover;
  context.beginPath();
  context.arc(0, 0, 1, 0, 2 * Math.PI);
  context.fill();
  context.restore();
}

/** Dots that settle into a fine grid while the covered middle of the window opens. */
export function LoginEntranceDotField({ durationMs, onComplete, colorScheme }: LoginEntranceDotFieldProps) {
  const canvasRef = useRef<HTMLCanvasElement>(null);
  // Keeps the latest callback within reach without making it a dependency, so a parent that passes
  // a new closure does not restart the animation.
  const complete = useEffectEvent(onComplete);

  useEffect(() => {
    const canvas = canvasRef.current;
    const container = canvas?.parentElement;
    const context = canvas?.getContext('2d');
    if (!canvas || !container || !context) {
      // Without a context to draw on, a timer takes the animation's place, so that the caller
      // still gets its signal after the same time.
      const timeout = setTimeout(() => complete(), durationMs);
      return () => clearTimeout(timeout);
    }

    let width = 0;
    let height = 0;
    let anchors: Point[] = [];
    const resize = () => {
      const { clientWidth, clientHeight } = container;
      // A collapsed container keeps the last usable size.
      if (clientWidth <= 0 || clientHeight <= 0) return;
      width = clientWidth;
      height = clientHeight;
      const ratio = Math.min(pixelRatioOf(canvas), MAX_PIXEL_RATIO);
      canvas.width = Math.round(width * ratio);
      canvas.height = Math.round(height * ratio);
      // Setting the canvas size resets the context, so the transform has to follow it. At a ratio
      // of 3, capped to 2, a width of 800 gives 1600 pixels, still drawn in 800 units.
      context.setTransform(ratio, 0, 0, ratio, 0, 0);
      anchors = createAnchors(width, height);
    };
    resize();
    const observer = new ResizeObserver(resize);
    observer.observe(container);

    const dotColor = getComputedStyle(canvas).color;
    let start: number | null = null;
    let pending = 0;
    const draw = (now: number) => {
      if (width <= 0 || height <= 0) {
        pending = requestAnimationFrame(draw);
        return;
      }
      // The clock starts with the first frame that has a size, so waiting for the layout costs
      // none of the animation.
      start ??= now;
      const progress = durationMs > 0 ? Math.min((now - start) / durationMs, 1) : 1;
      context.clearRect(0, 0, width, height);
      // The end leaves an empty canvas and asks for no further frame.
      if (progress === 1) {
        complete();
        return;
      }
      const frame = createFrame(progress, width, height, colorScheme);
      const centre = { x: width / 2, y: height / 2 };
      context.fillStyle = dotColor;
      for (const anchor of anchors) {
        const dot = placeDot(frame, anchor, centre);
        context.globalAlpha = dot.opacity;
        context.beginPath();
        context.arc(anchor.x, anchor.y, dot.radius, 0, 2 * Math.PI);
        context.fill();
      }
      // Comes after the dots, because it can only erase what is already drawn.
      if (frame.mask) coverMiddle(context, frame.mask, centre);
      pending = requestAnimationFrame(draw);
    };
    pending = requestAnimationFrame(draw);

    return () => {
      observer.disconnect();
      cancelAnimationFrame(pending);
    };
  }, [durationMs, colorScheme]);

  return (
    <canvas
      ref={canvasRef}
      aria-hidden
      className="pointer-events-none absolute inset-0 size-full text-foreground"
    />
  );
}
