import { validateNonEmptyId } from '../checks';
import type { ShapeName } from '../contract';
import { BUILTIN_ICONS } from './builtin-icons';

/** In the units of its icon's view box. */
type IconPathElement = {
  /** As in an SVG path. */
  d: string;
  /** True when absent. */
  stroke?: boolean;
  fill?: boolean;
  /** 2 when absent. */
  strokeWidth?: number;
};
export type VectorIcon = {
  type: 'vector';
  viewBox: number;
  size: number;
  elements: IconPathElement[];
  rotateDeg?: number;
};
export type MarkIcon = { type: 'builtin'; name: ShapeName } | VectorIcon;

export type MarkPlacement = 'price' | 'aboveBar' | 'belowBar';

/** An icon at a bar, or at a price of the main pane. */
export type Mark = {
  id: string;
  time: number;
  price?: number;
  channel: 'plot' | 'event';
  placement: MarkPlacement;
  /** From the bar's end to the icon's centre, in place of the usual room. */
  offsetPx?: number;
  icon: MarkIcon;
  text?: string;
  color: string;
  /** Comes back with a hit. */
  payload?: unknown;
  /** Where marks crowd, the highest is shown first. */
  priority?: number;
  /** 'auto' when absent: as far as there is room. */
  labelMode?: 'always' | 'auto' | 'never';
};

function copyOfIcon(id: string, icon: MarkIcon): MarkIcon {
  switch (icon.type) {
    case 'builtin':
      if (!Object.hasOwn(BUILTIN_ICONS, icon.name)) {
        throw new RangeError(`Unsupported builtin mark icon: ${icon.name}`);
      }
      return { type: 'builtin', name: icon.name };
    case 'vector': {
      const { viewBox, size, elements } = icon;
      if (!(viewBox > 0 && size > 0 && elements.length > 0)) {
        throw new RangeError(`Mark vector icon is invalid: ${id}`);
      }
      return { ...icon, elements: elements.map((element) => ({ ...element })) };
    }
    default:
      throw new RangeError(`Unsupported mark icon type: ${(icon as { type: unknown }).type}`);
  }
}

function requireOneOf(label: string, value: string | undefined, allowed: readonly string[]): void {
  if (value === undefined || !allowed.includes(value)) {
    throw new RangeError(`Unsupported mark ${label}: ${value}`);
  }
}

/** A checked copy: what the caller changes afterwards isn't drawn. */
export function cloneMark(mark: Mark): Mark {
  const { id, time, color, channel, placement, offsetPx, priority, labelMode = 'auto' } = mark;
  validateNonEmptyId(id, 'mark id');
  if (!Number.isFinite(time)) throw new RangeError(`Mark time must be finite: ${id}`);
  if (!color?.trim()) throw new RangeError(`Mark color must be non-empty: ${id}`);
  requireOneOf('channel', channel, ['plot', 'event']);
  requireOneOf('placement', placement, ['price', 'aboveBar', 'belowBar']);
  if (offsetPx !== undefined && !(Number.isFinite(offsetPx) && offsetPx >= 0)) {
    throw new RangeError(`Mark offsetPx must be a non-negative finite number: ${id}`);
  }
  if (priority !== undefined && !Number.isFinite(priority)) {
    throw new RangeError(`Mark priority must be finite: ${id}`);
  }
  requireOneOf('labelMode', labelMode, ['always', 'auto', 'never']);
  return { ...mark, icon: copyOfIcon(id, mark.icon) };
}
