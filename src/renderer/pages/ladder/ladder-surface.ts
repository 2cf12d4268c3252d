/*
 * Joins a `LadderView`, which decides what is shown and what a click means, to a canvas and the
 * browser's events. New terms, quotes, colours, pointer moves and wheel turns change the state and
 * ask for a frame; one pending frame serves them all, and `draw` then composes the picture and
 * paints it. A change of size draws at once instead. Whoever opens a surface has to dispose of it,
 * or its listeners and its pending frame live on.
 */
import { CanvasHost } from '@/charts/surface/canvas-host';
import { frameClock } from '@/charts/surface/shared-frame-clock';
import { isSecondHalf } from '@/ui/double-click';
import { pointIn } from '@/ui/page-scale';
import type { CombinationQuote } from '../../shared/trading/instruments/synthetic-quote';
import { GlidingBars } from './gliding-bars';
import { type LadderPalette, readPalette } from './ladder-palette';
import { type LadderClick, type LadderTerms, LadderView } from './ladder-view';
import { paintLadder } from './paint-ladder';

/** Two device pixels for each of the screen's, at the largest zoom of the content: more only costs time. */
const MOST_PIXELS = 3;

export interface LadderSurface {
  setTerms(terms: LadderTerms): void;
  setMarket(market: CombinationQuote | undefined): void;
  /** The theme has other colours now. */
  repaint(isDark: boolean): void;
  dispose(): void;
}

/** Keeps a ladder drawn on the canvas, which fills the box around it: at most once a frame. */
export function openLadderSurface(
  canvas: HTMLCanvasElement,
  box: HTMLElement,
  terms: LadderTerms,
  onClick: (click: LadderClick) => void,
): LadderSurface {
  const view = new LadderView(terms);
  const bars = new GlidingBars();
  const context = canvas.getContext('2d', { alpha: false });
  // Asked again at each drawing, so a change of this setting counts without opening the surface
  // anew.
  const calm = matchMedia('(prefers-reduced-motion: reduce)');
  const host = new CanvasHost(box, canvas);
  let ratio = 1;
  let isDark = true;
  let palette: LadderPalette | undefined;
  let frame: number | undefined;

  const draw = () => {
    // Cleared before painting: otherwise `??=` in `requestDrawing` would swallow the wish for a
    // next frame.
    frame = undefined;
    const picture = view.compose(performance.now());
    if (!context || !picture) return;
    palette ??= readPalette(canvas, isDark);
    context.setTransform(ratio, 0, 0, ratio, 0, 0);
    const brush = { context, palette, bars, tick: view.terms.tick, isCalm: calm.matches };
    // A true answer asks for one more frame, which keeps a movement going until the painting has
    // settled.
    if (paintLadder(brush, picture)) requestDrawing();
  };
  const requestDrawing = () => {
    frame ??= frameClock.request(draw);
  };
  const cancelDrawing = () => {
    if (frame !== undefined) frameClock.cancel(frame);
    frame = undefined;
  };

  const resize = () => {
    ratio = Math.min(Math.max(1, host.pixels.ratio), MOST_PIXELS);
    const width = Math.max(1, host.size.width);
    const height = Math.max(1, host.size.height);
    // Whole pixels only: a width of 301 at a ratio of 1.5 gives 451 pixels, shown 300.67 wide.
    canvas.width = Math.floor(width * ratio);
    canvas.height = Math.floor(height * ratio);
    // Exactly as large as its pixels, or every text would be blurred.
    canvas.style.width = `${canvas.width / ratio}px`;
    canvas.style.height = `${canvas.height / ratio}px`;
    view.resize(width, height);
    bars.reset();
    cancelDrawing();
    // Setting the canvas's width or height clears it, so waiting for the next frame could show it
    // empty.
    draw();
  };

  const end = new AbortController();
  const { signal } = end;
  canvas.addEventListener(
    'pointermove',
    (event) => {
      canvas.style.cursor = view.movePointer(pointIn(canvas, event)) ? 'pointer' : 'default';
      requestDrawing();
    },
    { signal },
  );
  canvas.addEventListener(
    'pointerleave',
    () => {
      view.leave();
      requestDrawing();
    },
    { signal },
  );
  canvas.addEventListener('pointerdown', (event) => view.press(pointIn(canvas, event)), { signal });
  canvas.addEventListener(
    'click',
    (event) => {
      // Where nobody confirms it, one order would go out twice.
      if (isSecondHalf(event)) return;
      // The event's time stamp runs on the clock of `performance.now()`, which `draw` gives to
      // `compose`; the view subtracts one from the other.
      const click = view.click(pointIn(canvas, event), event.timeStamp);
      if (click) onClick(click);
    },
    { signal },
  );
  canvas.addEventListener(
    'wheel',
    (event) => {
      // Keeps the page from scrolling along; it works only because the listener is registered as
      // not passive.
      event.preventDefault();
      view.scrollBy(event.deltaY);
      bars.reset();
      requestDrawing();
    },
    { signal, passive: false },
  );

  host.measure();
  resize();
  const stopFollowing = host.follow(resize);

  return {
    setTerms(next) {
      view.terms = next;
      bars.reset();
      requestDrawing();
    },
    setMarket(market) {
      if (view.takeMarket(market)) bars.reset();
      requestDrawing();
    },
    repaint(nextIsDark) {
      isDark = nextIsDark;
      // Read again by the next drawing, not here.
      palette = undefined;
      requestDrawing();
    },
    dispose() {
      // Removes all the canvas listeners at once, since they share this signal.
      end.abort();
      stopFollowing();
      cancelDrawing();
    },
  };
}
