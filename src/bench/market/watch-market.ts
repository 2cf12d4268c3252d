import type { AfterPaint } from '../after-paint';

declare const afterPaint: AfterPaint;

export interface MarketOpening {
  /** Until the cards and the last row in view are painted. */
  readonly toTable: number;
  /** Until every line in view is. */
  readonly toLines: number;
}

/** Runs in the page: follows the next way to the market page until its lines are drawn. Times are in milliseconds. */
export const watchMarket = () =>
  new Promise<MarketOpening>((resolve) => {
    const isThere = () => location.hash.startsWith('#/market');
    let start: number | undefined;
    let rows = 0;
    let lines = 0;
    let toTable = 0;
    let toLines = 0;
    /** Frames without a new row or line. */
    let still = 0;
    const look = () => {
      const now = performance.now();
      if (start === undefined && isThere()) {
        start = now;
        performance.mark('market opens');
      }
      if (start !== undefined) {
        const inView = document.querySelectorAll('[data-preview-state]').length;
        const drawn = document.querySelectorAll('[data-preview-state="ready"]').length;
        if (inView !== rows) toTable = now - start;
        if (drawn !== lines) toLines = now - start;
        still = inView === rows && drawn === lines ? still + 1 : 0;
        rows = inView;
        lines = drawn;
        if (rows > 5 && lines === rows && still === 10) {
          resolve({ toTable, toLines });
          return;
        }
      }
      afterPaint(look);
    };
    afterPaint(look);
  });
