import type { Mark, MarkPlacement } from './mark';

/** The most marks drawn over one another; one circle counts the others. */
const MARK_MAX_STACK = 3;
/** Marks closer together stand over one another. */
const BUCKET_WIDTH = 14;
const STACK_STEP = 15;
const MARK_LABEL_GAP_PX = 32;

export type MarkInput = { mark: Mark; x: number; baseY: number };
export type PlacedMark = {
  mark: Mark;
  /** Middle of the icon. */
  x: number;
  y: number;
  showLabel: boolean;
  /** Nothing stands over or below it. */
  alone: boolean;
};

export type MarkClusterPayload = {
  kind: 'mark-cluster';
  count: number;
  members: unknown[];
  memberIds: string[];
};

export function isMarkClusterPayload(payload: unknown): payload is MarkClusterPayload {
  return (payload as MarkClusterPayload | null | undefined)?.kind === 'mark-cluster';
}

/** `origin` moves with the chart, so that marks keep their places over one another while it is dragged. */
function bucketOf(x: number, placement: MarkPlacement, origin: number) {
  const index = Math.round((x - origin) / BUCKET_WIDTH);
  return { key: `${placement}:${index}`, x: origin + index * BUCKET_WIDTH };
}

const stackedY = (base: number, placement: MarkPlacement, slot: number) =>
  base + slot * (placement === 'belowBar' ? STACK_STEP : -STACK_STEP);

const compareMarkInput = ({ mark: a }: MarkInput, { mark: b }: MarkInput) =>
  (b.priority ?? 0) - (a.priority ?? 0) || a.time - b.time || (a.id < b.id ? -1 : Number(a.id > b.id));

function synthesizeCluster(key: string, placement: MarkPlacement, overflow: MarkInput[]): Mark {
  const first = overflow[0]!.mark;
  const payload: MarkClusterPayload = {
    kind: 'mark-cluster',
    count: overflow.length,
    members: overflow.map(({ mark }) => mark.payload),
    memberIds: overflow.map(({ mark }) => mark.id),
  };
  return {
    id: `cluster:${key}`,
    time: first.time,
    channel: first.channel,
    color: first.color,
    placement,
    icon: { type: 'builtin', name: 'circle' },
    text: `+${overflow.length}`,
    payload,
  };
}

type Bucket = { key: string; x: number; placement: MarkPlacement; inputs: MarkInput[] };

function placeBucket({ key, x, placement, inputs }: Bucket): PlacedMark[] {
  const sorted = inputs.toSorted(compareMarkInput);
  const base = sorted[0]!.baseY;
  const alone = sorted.length === 1;
  const placed = sorted.slice(0, MARK_MAX_STACK).map((input, slot) => ({
    mark: input.mark,
    x: alone ? input.x : x,
    y: stackedY(base, placement, slot),
    showLabel: false,
    alone,
  }));
  const overflow = sorted.slice(MARK_MAX_STACK);
  if (overflow.length > 0) {
    const mark = synthesizeCluster(key, placement, overflow);
    placed.push({ mark, x, y: stackedY(base, placement, MARK_MAX_STACK), showLabel: false, alone: false });
  }
  return placed;
}

/** Above, below and at prices each have a row of labels of their own. */
function chooseLabels(placed: readonly PlacedMark[]): void {
  const lastLabels = new Map<MarkPlacement, number>();
  for (const place of placed) {
    const { text, placement, labelMode = 'auto', payload } = place.mark;
    if (!text || labelMode === 'never' || isMarkClusterPayload(payload)) continue;
    const last = lastLabels.get(placement) ?? Number.NEGATIVE_INFINITY;
    place.showLabel = labelMode === 'always' || (place.alone && place.x - last >= MARK_LABEL_GAP_PX);
    if (place.showLabel) lastLabels.set(placement, place.x);
  }
}

/** From left to right, then from the top down: the order of drawing and hitting. */
export function layoutDenseMarks(inputs: readonly MarkInput[], origin = 0): PlacedMark[] {
  const buckets = new Map<string, Bucket>();
  for (const input of inputs) {
    const { placement } = input.mark;
    const { key, x } = bucketOf(input.x, placement, origin);
    const bucket = buckets.get(key);
    if (bucket) bucket.inputs.push(input);
    else buckets.set(key, { key, x, placement, inputs: [input] });
  }
  const placed = [...buckets.values()].flatMap(placeBucket).sort((a, b) => a.x - b.x || a.y - b.y);
  chooseLabels(placed);
  return placed;
}
