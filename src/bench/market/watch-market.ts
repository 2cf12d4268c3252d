import type { AfterPaint } from '../after-paint';

declare const afterPaint: AfterPaint;

export interface MarketOpening {
  /** Until table and cards are painted. */
  readonly toTable: number;
  /** Until every line in view is. */
  readonly toLines: number;
}

/** Runs in the page: follows the next way to the market page until its lines are drawn. Times are in milliseconds. */
export const watchMarket = () =>
  new Promise<MarketOpening>((resolve) => {
    const isThere = () => location.hash.startsWith('#/market');
    let start: number | undefined;
    let toTable: number | undefined;
    const look = () => {
      const now = performance.now();
      if (start === undefined && isThere()) {
        start = now;
        performance.mark('market opens');
      }
      if (start !== undefined) {
        const lines = [...document.querySelectorAll('[data-preview-state]')];
        if (toTable === undefined && lines.length > 5) toTable = now - start;
        const areDrawn =
          lines.length > 5 && lines.every((line) => line.getAttribute('data-preview-state') === 'ready');
        if (toTable !== undefined && areDrawn) {
          resolve({ toTable, toLines: now - start });
          return;
        }
      }
      afterPaint(look);
    };
    afterPaint(look);
  });
