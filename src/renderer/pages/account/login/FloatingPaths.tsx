import { useReducedMotion } from 'motion/react';
import { useEffect, useRef } from 'react';
import { pixelRatioOf } from '@/charts/surface/pixel-ratio';
import { type Curve, curvesOf, strokeAt, VIEW_BOX } from './curves';

/** The curves drift slowly; more frames would cost a machine without a graphics card dearly. */
const FRAME_MS = 33;

interface DrawnCurve extends Curve {
  shape: Path2D;
  pathLength: number;
  cycleMs: number;
  /** Where in its cycle the curve begins: in step, all of them would leave the panel at the same time. */
  phase: number;
}

function prepare(curve: Curve): DrawnCurve {
  const element = document.createElementNS('http://www.w3.org/2000/svg', 'path');
  element.setAttribute('d', curve.path);
  return {
    ...curve,
    shape: new Path2D(curve.path),
    pathLength: element.getTotalLength(),
    cycleMs: (20 + 10 * Math.random()) * 1000,
    phase: Math.random(),
  };
}

/** Draws the curves as they stand at `time`; without one, whole and at rest. */
function draw(canvas: HTMLCanvasElement, curves: readonly DrawnCurve[], time: number | null) {
  const context = canvas.getContext('2d');
  if (!context) return;
  const { clientWidth, clientHeight } = canvas;
  const pixelRatio = Math.min(pixelRatioOf(canvas), 2);
  canvas.width = Math.round(clientWidth * pixelRatio);
  canvas.height = Math.round(clientHeight * pixelRatio);

  // The layout's right edge lies on the panel's, raised so that the fan runs across the whole of it.
  const scale = clientHeight / VIEW_BOX.height;
  context.scale(pixelRatio, pixelRatio);
  context.translate(clientWidth - VIEW_BOX.width * scale, -0.4 * clientHeight);
  context.scale(scale, scale);
  context.strokeStyle = getComputedStyle(canvas).color;
  for (const { shape, width, opacity, pathLength, cycleMs, phase } of curves) {
    context.lineWidth = width;
    context.globalAlpha = opacity * 0.6;
    if (time !== null) {
      const stroke = strokeAt((time / cycleMs + phase) % 1);
      context.globalAlpha = opacity * stroke.opacity;
      context.setLineDash([stroke.length * pathLength, pathLength]);
      context.lineDashOffset = -stroke.offset * pathLength;
    }
    context.stroke(shape);
  }
}

/** One fan of slowly drawn curves. */
export function FloatingPaths({ position }: { position: 1 | -1 }) {
  const canvasRef = useRef<HTMLCanvasElement>(null);
  const still = useReducedMotion();

  useEffect(() => {
    const canvas = canvasRef.current;
    if (!canvas) return;
    const curves = curvesOf(position).map(prepare);
    if (still) return draw(canvas, curves, null);
    let lastDrawn = Number.NEGATIVE_INFINITY;
    let frame = requestAnimationFrame(function next(time) {
      frame = requestAnimationFrame(next);
      if (time - lastDrawn < FRAME_MS) return;
      lastDrawn = time;
      draw(canvas, curves, time);
    });
    return () => cancelAnimationFrame(frame);
  }, [position, still]);

  return (
    <canvas
      ref={canvasRef}
      role="img"
      aria-label="Background Paths"
      className="pointer-events-none absolute inset-0 size-full text-primary-ink"
    />
  );
}
