import type { AfterPaint } from '../after-paint';

declare const afterPaint: AfterPaint;

export interface TicketOpening {
  /** The first frame after the key press is 1. */
  readonly frames: number;
  readonly milliseconds: number;
}

/** Runs in the page: follows the key that buys until a frame with a ticket has been painted. */
export const watchTicket = () =>
  new Promise<TicketOpening>((resolve) => {
    const follow = ({ code, timeStamp }: KeyboardEvent) => {
      if (code !== 'KeyB') return;
      removeEventListener('keydown', follow, true);
      let frames = 0;
      const look = () => {
        frames += 1;
        const isShown = document.querySelector('[data-confirm-order]') !== null;
        if (isShown) resolve({ frames, milliseconds: performance.now() - timeStamp });
        else afterPaint(look);
      };
      afterPaint(look);
    };
    addEventListener('keydown', follow, true);
  });
