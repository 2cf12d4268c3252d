import { arc } from './arc';
import { circle } from './circle';
import { Figure, type FigureDescription, type FigureTemplate } from './figure';
import { line } from './line';
import { path } from './path';
import { polygon } from './polygon';
import { rect } from './rect';
import { text } from './text';

const figures = new Map(
  [circle, line, polygon, rect, text, arc, path].map((template) => [
    template.name,
    template as unknown as FigureTemplate<unknown, unknown>,
  ]),
);

/** A name that nobody knows gives none. */
export function createFigure({ name, attrs, styles }: FigureDescription): Figure | null {
  const template = figures.get(name);
  return template ? new Figure(template, attrs, styles) : null;
}
