const Y_AXIS_WIDTH_GRID_PX = 4;
const Y_AXIS_WIDTH_SETTLE_MS = 400;

/** Grants a wider axis at once and a narrower one late, so that the chart does not twitch with its prices. */
export class SettledWidth {
  #width = 0;
  #neededAt = 0;

  settle(measured: number, now = Date.now()): number {
    if (!Number.isFinite(measured) || measured <= 0) return measured;
    const wanted = Math.ceil(measured / Y_AXIS_WIDTH_GRID_PX) * Y_AXIS_WIDTH_GRID_PX;
    if (wanted < this.#width && now - this.#neededAt < Y_AXIS_WIDTH_SETTLE_MS) return this.#width;
    this.#width = wanted;
    this.#neededAt = now;
    return wanted;
  }
}
