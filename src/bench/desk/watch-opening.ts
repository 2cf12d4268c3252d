import type { AfterPaint } from '../after-paint';

declare const afterPaint: AfterPaint;

export interface Opening {
  /** How many widgets the first picture showed. */
  readonly frames: number;
  readonly toFrames: number;
  readonly toQuotes: number;
}

/** Runs in the page: follows the next click until all widgets of the tab show quotes. Times are in milliseconds. */
export const watchOpening = (widgets: number) =>
  new Promise<Opening>((resolve) => {
    const shown = () => [...document.querySelectorAll('.workspace-widget-frame')];
    const hasQuotes = (frame: Element) => /\d\.?\d*%/.test(frame.textContent);

    addEventListener(
      'click',
      ({ timeStamp }) => {
        const before = new Set(shown());
        let first: Omit<Opening, 'toQuotes'> | undefined;
        const look = () => {
          const frames = shown().filter((frame) => !before.has(frame));
          const now = performance.now() - timeStamp;
          if (!first && frames.length > 0) first = { frames: frames.length, toFrames: now };
          if (first && frames.filter(hasQuotes).length === widgets) resolve({ ...first, toQuotes: now });
          else afterPaint(look);
        };
        afterPaint(look);
      },
      { capture: true, once: true },
    );
  });
