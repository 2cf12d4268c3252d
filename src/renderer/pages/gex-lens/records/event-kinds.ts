import type { VectorIcon } from '@/charts/canvas/marks/mark';
import type { GexColor } from './gex-palette';

interface KindLook {
  /** That of its side. */
  ink: GexColor;
  tag: string;
  isAbove: boolean;
  /** Shown first where events crowd. */
  isCritical: boolean;
  /** Of no weight for the structure: listed on demand only, and never on chart or rail. */
  isSecondary?: boolean;
  /** Its shape tells whether the price went up or down. */
  paths: VectorIcon['elements'];
  isUpsideDown?: boolean;
}

const line = (d: string, strokeWidth = 1.8) => ({ d, strokeWidth });
const shape = (d: string) => ({ d, stroke: false, fill: true });

const BOUNCE = [line('M3 2.5H13'), line('M8 5V13.5M4.5 10 8 13.5 11.5 10')];
const RETURN = [line('M3.5 13V7a3.5 3.5 0 0 1 7 0V13M7.5 10.5 10.5 13.5 13.5 10.5')];
const BREAK = [line('M2 9.5H5.2M10.8 9.5H14'), line('M8 14V2.5M4.5 6 8 2.5 11.5 6')];
const DOUBLE_BREAK = [line('M3.5 8 8 3.5 12.5 8M3.5 13 8 8.5 12.5 13')];
const CROSSING = [shape('M8 2.5 13.5 9.5H2.5Z'), line('M3 13H13')];

/** In the order of their weight on the chart. */
const KINDS = {
  accel_break_up: { ink: 'call', tag: '负上', isAbove: true, isCritical: true, paths: DOUBLE_BREAK },
  accel_break_dn: {
    ink: 'put',
    tag: '负下',
    isAbove: false,
    isCritical: true,
    paths: DOUBLE_BREAK,
    isUpsideDown: true,
  },
  break_up: { ink: 'call', tag: '上穿', isAbove: true, isCritical: true, paths: BREAK },
  break_down: { ink: 'put', tag: '下穿', isAbove: false, isCritical: true, paths: BREAK, isUpsideDown: true },
  flip_up: { ink: 'flip', tag: '翻上', isAbove: false, isCritical: true, paths: CROSSING },
  flip_down: {
    ink: 'flip',
    tag: '翻下',
    isAbove: false,
    isCritical: true,
    paths: CROSSING,
    isUpsideDown: true,
  },
  fail_call: { ink: 'call', tag: '上返', isAbove: true, isCritical: false, paths: RETURN },
  fail_put: { ink: 'put', tag: '下返', isAbove: false, isCritical: false, paths: RETURN, isUpsideDown: true },
  reject_call: { ink: 'call', tag: '回落', isAbove: true, isCritical: false, paths: BOUNCE },
  reject_put: {
    ink: 'put',
    tag: '反弹',
    isAbove: false,
    isCritical: false,
    paths: BOUNCE,
    isUpsideDown: true,
  },
  iv_low: {
    ink: 'volatility',
    tag: '低波',
    isAbove: false,
    isCritical: false,
    isSecondary: true,
    paths: [line('M2.5 4 6.5 8 9 6 13.5 11.5M13.5 8V11.5H10')],
  },
  open_snap: {
    ink: 'quiet',
    tag: '开盘',
    isAbove: false,
    isCritical: false,
    isSecondary: true,
    paths: [
      line('M8 2.5a5.5 5.5 0 1 0 0 11a5.5 5.5 0 1 0 0-11Z'),
      shape('M8 6a2 2 0 1 0 0 4a2 2 0 1 0 0-4Z'),
    ],
  },
} satisfies Record<string, KindLook>;

export type EventKind = keyof typeof KINDS;
export const isEventKind = (kind: string): kind is EventKind => Object.hasOwn(KINDS, kind);

/** What the service may tell one day: it is shown, though nobody can explain it. */
const UNKNOWN: KindLook = { ...KINDS.open_snap, tag: '事件', isSecondary: false };
const lookOf = (kind: string): KindLook => (isEventKind(kind) ? KINDS[kind] : UNKNOWN);

export const eventMarkerInk = (kind: string): GexColor => lookOf(kind).ink;
export const eventMarkerShortTag = (kind: string): string => lookOf(kind).tag;
export const isMarkerAboveBar = (kind: string): boolean => lookOf(kind).isAbove;
export const isCriticalEventKind = (kind: string): boolean => lookOf(kind).isCritical;
export const isSecondaryEventKind = (kind: string): boolean => lookOf(kind).isSecondary ?? false;

const order = Object.keys(KINDS);
export const eventMarkerPriority = (kind: string): number =>
  order.includes(kind) ? order.length - order.indexOf(kind) : 0;

const VIEWBOX = 16;

export const eventKindGlyph = (kind: string): VectorIcon => {
  const { paths, isUpsideDown } = lookOf(kind);
  return {
    type: 'vector',
    viewBox: VIEWBOX,
    size: 14,
    elements: paths,
    ...(isUpsideDown && { rotateDeg: 180 }),
  };
};
