export interface MarketOpening {
  /** Until table and cards are painted. */
  readonly toTable: number;
  /** Until every line in view is. */
  readonly toLines: number;
  /** The longest time without an answer to a key or a click. */
  readonly longestTask: number;
}

/** Runs in the page: follows the next way to the market page until its lines are drawn. Times are in milliseconds. */
export const watchMarket = () =>
  new Promise<MarketOpening>((resolve) => {
    const isThere = () => location.hash.startsWith('#/market');
    let start: number | undefined;
    let toTable: number | undefined;
    const tasks: { start: number; duration: number }[] = [];
    const observer = new PerformanceObserver((list) => {
      for (const { startTime, duration } of list.getEntries()) tasks.push({ start: startTime, duration });
    });
    observer.observe({ entryTypes: ['longtask'] });

    const afterPaint = (then: () => void) => {
      const { port1, port2 } = new MessageChannel();
      port1.onmessage = then;
      requestAnimationFrame(() => port2.postMessage(null));
    };
    const look = () => {
      const now = performance.now();
      if (start === undefined && isThere()) start = now;
      if (start !== undefined) {
        const lines = [...document.querySelectorAll('[data-preview-state]')];
        if (toTable === undefined && lines.length > 5) toTable = now - start;
        const areDrawn =
          lines.length > 5 && lines.every((line) => line.getAttribute('data-preview-state') === 'ready');
        if (toTable !== undefined && areDrawn) {
          const [begin, end] = [start, now];
          // The list of long tasks comes a little later.
          setTimeout(() => {
            observer.disconnect();
            const own = tasks.filter((task) => task.start + task.duration > begin && task.start < end);
            const longestTask = Math.max(0, ...own.map(({ duration }) => duration));
            resolve({ toTable: toTable ?? Number.NaN, toLines: end - begin, longestTask });
          }, 300);
          return;
        }
      }
      afterPaint(look);
    };
    afterPaint(look);
  });
