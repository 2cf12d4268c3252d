import { clamp } from '@/shared-core/format/numbers';
import type { ChartBox, ChartFrame } from './chart-frame';

export type LabelKind = 'current' | 'target' | 'breakEven';

/** A price that is marked by a line through the plot. */
export interface ChartMark {
  kind: LabelKind;
  /** In the box. */
  x: number;
}

/** One line of text. */
export interface ChartLabel {
  key: string;
  kind: LabelKind;
  text: string;
  /** Its left end and its base line, in the box. */
  x: number;
  y: number;
}

interface LabelGroup {
  kind: LabelKind;
  /** Of the mark, in pixels from the box's left edge. */
  x: number;
  /** `share` is the part of the text that lies left of the mark. */
  lines: { text: string; share: number }[];
}

interface Area {
  left: number;
  right: number;
  top: number;
  bottom: number;
}

interface LabelRequest {
  frame: ChartFrame;
  currentPrice: number;
  targets: readonly number[];
  /** Ascending, those outside the chart too. */
  breakevens: readonly number[];
  formatPrice(price: number): string;
}

const LINE_HEIGHT = 12;
/** From the top of a line of text to its base line. */
const BASELINE = 10;
const GAP = 4;

/** The outer break-evens keep clear of the middle. */
function getBreakEvenAnchor(index: number, total: number): 'start' | 'middle' | 'end' {
  if (total <= 1) return 'middle';
  if (index === 0) return 'end';
  return index === total - 1 ? 'start' : 'middle';
}

const SHARES = { start: 0, middle: 0.5, end: 1 };

/** Marks the present price, the targets and the break-evens, and names them where no name covers another. */
export function buildChartLabels(
  { frame, currentPrice, targets, breakevens, formatPrice }: LabelRequest,
  box: ChartBox,
): { marks: ChartMark[]; labels: ChartLabel[] } {
  const getX = (price: number) => frame.left + frame.xScale(price);
  const isInside = (price: number) =>
    price >= frame.xScale.invert(0) && price <= frame.xScale.invert(frame.width);
  const marks: ChartMark[] = [];
  const groups: LabelGroup[] = [];
  const mark = (kind: LabelKind, price: number, lines: LabelGroup['lines']) => {
    const x = getX(price);
    if (!Number.isFinite(x) || !isInside(price)) return;
    marks.push({ kind, x });
    groups.push({ kind, x: x * box.scaleX, lines });
  };

  mark('current', currentPrice, [
    { text: formatPrice(currentPrice), share: 0.5 },
    { text: '当前价', share: 0.5 },
  ]);
  for (const target of targets) mark('target', target, [{ text: '目标价', share: 0.5 }]);
  breakevens.forEach((price, index) => {
    const anchor = getBreakEvenAnchor(index, breakevens.length);
    mark('breakEven', price, [
      { text: formatPrice(price), share: SHARES[anchor] },
      { text: '盈亏平衡', share: SHARES[anchor] },
    ]);
  });
  return { marks, labels: placeLabels(groups, frame, box) };
}

/** Break-evens are named at the plot's top edge, the others at its bottom; where one is taken, further inside. */
function placeLabels(groups: readonly LabelGroup[], frame: ChartFrame, box: ChartBox): ChartLabel[] {
  const taken: Area[] = [];
  const ceiling = frame.top * box.scaleY;
  const floor = (frame.top + frame.height) * box.scaleY;
  return groups.flatMap(({ kind, x, lines }, index) => {
    const texts = lines.map(({ text, share }) => {
      const width = box.measureText(text, true);
      // Beside its line a text keeps a little off it.
      const start = x - share * width + (1 - 2 * share) * GAP;
      const left = clamp(start, 0, Math.max(0, box.width * box.scaleX - width));
      return { text, left, right: left + width };
    });
    const height = lines.length * LINE_HEIGHT;
    const isAbove = kind === 'breakEven';
    const area: Area = {
      left: Math.min(...texts.map(({ left }) => left)),
      right: Math.max(...texts.map(({ right }) => right)),
      top: isAbove ? ceiling : floor - GAP - height,
      bottom: isAbove ? ceiling + height : floor - GAP,
    };
    for (let blocker = findOverlap(area, taken); blocker; blocker = findOverlap(area, taken)) {
      area.top = isAbove ? blocker.bottom + GAP : blocker.top - GAP - height;
      area.bottom = area.top + height;
    }
    taken.push(area);
    return texts.map(({ text, left }, line) => ({
      key: `${kind}-${index}-${line}`,
      kind,
      text,
      x: left / box.scaleX,
      y: (area.top + line * LINE_HEIGHT + BASELINE) / box.scaleY,
    }));
  });
}

function findOverlap(area: Area, taken: readonly Area[]): Area | undefined {
  return taken.find(
    (other) =>
      area.left < other.right + GAP &&
      other.left < area.right + GAP &&
      area.top < other.bottom &&
      other.top < area.bottom,
  );
}
