import { parse } from 'culori';
import { oklchStringToHex } from '@/ui/colors';
import type { ChartTheme } from '../contract';

const NAME = /^--[\w-]+$/;

class Unresolvable extends Error {}

/** Where the bracket that is open at `from` closes, and the first comma that belongs to no inner one. */
function readReference(text: string, from: number): { end: number; comma: number } {
  let depth = 1;
  let comma = -1;
  for (let at = from; at < text.length; at++) {
    if (text[at] === '(') depth++;
    else if (text[at] === ')') depth--;
    else if (text[at] === ',' && depth === 1 && comma < 0) comma = at;
    if (depth === 0) return { end: at, comma };
  }
  throw new Unresolvable();
}

function substitute(
  text: string,
  readVariable: (name: string) => string,
  expanding: readonly string[] = [],
): string {
  const start = text.indexOf('var(');
  if (start < 0) return text;
  const { end, comma } = readReference(text, start + 4);
  const name = text.slice(start + 4, comma < 0 ? end : comma).trim();
  const fallback = comma < 0 ? '' : text.slice(comma + 1, end).trim();
  if (!NAME.test(name) || expanding.includes(name)) throw new Unresolvable();
  const value = readVariable(name) || fallback;
  if (value === '') throw new Unresolvable();
  const resolved = substitute(value, readVariable, [...expanding, name]);
  return substitute(text.slice(0, start) + resolved + text.slice(end + 1), readVariable, expanding);
}

/**
 * A copy of the theme with plain colours in place of style variables: canvases know none. They are those that the
 * element has now.
 */
export function resolveCanvasThemeVariables(theme: ChartTheme, element: HTMLElement): ChartTheme {
  const probe = document.createElement('span');
  probe.style.cssText = 'position:absolute;visibility:hidden;pointer-events:none';
  element.append(probe);
  const style = getComputedStyle(element);
  const known = new Map<string, string>();

  /** Only the browser can mix colours; its answer has a form in which no transparency could be added. */
  const mix = (color: string): string => {
    probe.style.color = '';
    probe.style.color = color;
    if (probe.style.color === '') throw new Unresolvable();
    return oklchStringToHex(getComputedStyle(probe).color);
  };
  const plain = (color: string, path: string): string => {
    if (!color.includes('var(')) return color;
    let value = known.get(color);
    if (value !== undefined) return value;
    try {
      const written = substitute(color, (name) => style.getPropertyValue(name).trim());
      value = parse(written) ? oklchStringToHex(written) : mix(written);
    } catch {
      throw new Error(`Cannot resolve theme color at ${path}: ${color}`);
    }
    known.set(color, value);
    return value;
  };
  const walk = (value: unknown, path: string): unknown => {
    if (typeof value === 'string') return plain(value, path);
    if (Array.isArray(value)) return value.map((entry, at) => walk(entry, `${path}[${at}]`));
    if (typeof value !== 'object' || value === null) return value;
    return Object.fromEntries(
      Object.entries(value).map(([key, member]) => [key, walk(member, path === '' ? key : `${path}.${key}`)]),
    );
  };
  try {
    return walk(theme, '') as ChartTheme;
  } finally {
    probe.remove();
  }
}
