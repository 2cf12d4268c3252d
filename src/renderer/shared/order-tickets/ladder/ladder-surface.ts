import { pixelRatioOf, shiftToPixelGrid, watchPixelRatio } from '@/charts/surface/pixel-ratio';
import { frameClock } from '@/charts/surface/shared-frame-clock';
import { pointIn } from '@/ui/page-scale';
import type { CombinationQuote } from '../../trading/instruments/synthetic-quote';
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
  const calm = matchMedia('(prefers-reduced-motion: reduce)');
  let ratio = 1;
  let shift = { x: 0, y: 0 };
  let isDark = true;
  let palette: LadderPalette | undefined;
  let frame: number | undefined;

  const draw = () => {
    frame = undefined;
    const picture = view.compose(performance.now());
    if (!context || !picture) return;
    palette ??= readPalette(canvas, isDark);
    context.setTransform(ratio, 0, 0, ratio, 0, 0);
    const brush = { context, palette, bars, tick: view.terms.tick, isCalm: calm.matches };
    if (paintLadder(brush, picture)) requestDrawing();
  };
  const requestDrawing = () => {
    frame ??= frameClock.request(draw);
  };
  const cancelDrawing = () => {
    if (frame !== undefined) frameClock.cancel(frame);
    frame = undefined;
  };

  /** Between two pixels of the screen all figures would be blurred. A widget that is moved keeps its size. */
  const settle = () => {
    shift = shiftToPixelGrid(canvas, shift);
    canvas.style.transform = `translate(${shift.x}px, ${shift.y}px)`;
  };
  const resize = () => {
    ratio = Math.min(pixelRatioOf(canvas), MOST_PIXELS);
    const width = Math.max(1, Math.floor(box.clientWidth));
    const height = Math.max(1, Math.floor(box.clientHeight));
    canvas.width = Math.floor(width * ratio);
    canvas.height = Math.floor(height * ratio);
    // Exactly as large as its pixels, or every text would be blurred.
    canvas.style.width = `${canvas.width / ratio}px`;
    canvas.style.height = `${canvas.height / ratio}px`;
    settle();
    view.resize(width, height);
    bars.reset();
    cancelDrawing();
    draw();
  };

  const end = new AbortController();
  const { signal } = end;
  canvas.addEventListener('pointerenter', settle, { signal });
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
  canvas.addEventListener(
    'click',
    (event) => {
      const click = view.click(pointIn(canvas, event), event.timeStamp);
      if (click) onClick(click);
    },
    { signal },
  );
  canvas.addEventListener(
    'wheel',
    (event) => {
      event.preventDefault();
      view.scrollBy(event.deltaY);
      bars.reset();
      requestDrawing();
    },
    { signal, passive: false },
  );

  const observer = new ResizeObserver(resize);
  observer.observe(box);
  const stopWatchingRatio = watchPixelRatio(canvas, resize);
  resize();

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
      palette = undefined;
      requestDrawing();
    },
    dispose() {
      end.abort();
      observer.disconnect();
      stopWatchingRatio();
      cancelDrawing();
    },
  };
}
