import type { ChartTheme } from '../contract';
import type { ThemeInput } from '../options';
import { buildTheme, PAGE_PALETTE } from './chart-theme';
import { mergeTheme } from './merge-theme';
import { resolveCanvasThemeVariables } from './resolve-variables';

/**
 * The colours of one chart. The record stays the same for its life: whoever paints holds it. Beside it stands the theme
 * as it was written, with the page's variables, which mean other colours under another theme of the page.
 */
export class LiveTheme {
  readonly colors: ChartTheme;
  readonly #element: HTMLElement;
  #written: ChartTheme;

  constructor(element: HTMLElement, { colors }: ThemeInput = {}) {
    this.#element = element;
    this.#written = mergeTheme(buildTheme(PAGE_PALETTE), colors);
    this.colors = resolveCanvasThemeVariables(this.#written, element);
  }

  /** Some other colours; without any, those that the page has now. */
  apply({ colors }: ThemeInput = {}): void {
    const written = mergeTheme(this.#written, colors);
    const resolved = resolveCanvasThemeVariables(written, this.#element);
    this.#written = written;
    for (const [group, members] of Object.entries(resolved))
      copyInto(this.colors[group as keyof ChartTheme] as Record<string, unknown>, members);
  }
}

/** Groups within groups are held by painters, too. */
function copyInto(target: Record<string, unknown>, source: Record<string, unknown>): void {
  for (const [name, value] of Object.entries(source)) {
    const known = target[name];
    if (typeof known === 'object' && known !== null && !Array.isArray(known))
      copyInto(known as Record<string, unknown>, value as Record<string, unknown>);
    else target[name] = value;
  }
}
