const TRAVEL = [{ translate: '-120%', opacity: 0.55 }, { opacity: 1 }, { translate: '320%', opacity: 0.55 }];

/** Lets a band of light run once across a row, over pinned cells too. */
export function sweepRow(row: HTMLElement): void {
  const container = row.closest<HTMLElement>('[data-slot="data-table-scroll"]');
  if (!container?.animate || matchMedia('(prefers-reduced-motion: reduce)').matches) return;
  const box = document.createElement('div');
  box.className = 'pointer-events-none absolute z-15 overflow-hidden';
  box.style.cssText = `top:${row.offsetTop}px;left:${container.scrollLeft}px;height:${row.offsetHeight}px;width:${container.clientWidth}px`;
  const band = document.createElement('div');
  band.className = 'h-full w-1/3 bg-linear-to-r from-transparent via-primary/55 to-transparent';
  box.append(band);
  container.append(box);
  const end = () => box.remove();
  band.animate(TRAVEL, { duration: 900, easing: 'ease-out' }).finished.then(end, end);
}
