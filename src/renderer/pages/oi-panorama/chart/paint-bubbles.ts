import { labelOf, plotOf, type Room, type Shape } from './bubble-layout';
import type { BubblePalette } from './bubble-palette';
import type { Bubble } from './bubbles';
import type { OiDensity } from './density';

const HOVER_SCALE = 1.15;
const GLOW_REACH = 14;
const DIMMED = 0.2;
const DIMMED_LABEL = 0.4;

export interface Scene {
  /** In the order in which they are painted. */
  shown: readonly { bubble: Bubble; shape: Shape }[];
  selected: string | null;
  hovered: string | null;
  palette: BubblePalette;
  cfg: OiDensity;
  room: Room;
  /** Puts texts that rest on whole pixels of the screen. */
  snap: (place: number) => number;
}

const isDim = ({ selected }: Scene, { id }: Bubble) => selected !== null && id !== selected;

export function paintScene(ctx: CanvasRenderingContext2D, scene: Scene): void {
  if (scene.cfg.roam) paintPlot(ctx, scene);
  for (const { bubble, shape } of scene.shown) paintBubble(ctx, scene, bubble, shape);
  paintLabels(ctx, scene);
}

/** A plot that can be zoomed has its lines here, and nothing beyond its edges. */
function paintPlot(ctx: CanvasRenderingContext2D, { cfg, room, palette }: Scene): void {
  const { left, top } = cfg.gutter;
  const plot = plotOf(room);
  ctx.beginPath();
  ctx.rect(left, top, plot.plotWidth, plot.plotHeight);
  ctx.clip();
  ctx.fillStyle = palette.line;
  ctx.fillRect(plot.x(0.5), top, 1, plot.plotHeight);
  ctx.fillRect(left, plot.y(0.5), plot.plotWidth, 1);
}

function paintBubble(
  ctx: CanvasRenderingContext2D,
  scene: Scene,
  bubble: Bubble,
  { x, y, size }: Shape,
): void {
  const { dim, rise, fall, ground } = scene.palette;
  const isFaint = isDim(scene, bubble);
  const isSelected = bubble.id === scene.selected;
  const paint = isFaint ? dim : bubble.rawY >= 0 ? rise : fall;
  const radius = (size / 2) * (bubble.id === scene.hovered ? HOVER_SCALE : 1);
  const circle = (reach: number) => {
    ctx.beginPath();
    ctx.arc(x, y, reach, 0, 2 * Math.PI);
  };
  ctx.globalAlpha = isFaint ? DIMMED : isSelected ? 1 : scene.cfg.pointOpacity;
  if (isSelected || (bubble.glows && !isFaint)) {
    const glow = ctx.createRadialGradient(x, y, radius, x, y, radius + GLOW_REACH);
    glow.addColorStop(0, paint.glow);
    glow.addColorStop(1, paint.none);
    ctx.fillStyle = glow;
    circle(radius + GLOW_REACH);
    ctx.fill();
  }
  ctx.fillStyle = paint.fill;
  circle(radius);
  ctx.fill();
  if (isFaint) return;
  // Parts bubbles that overlap.
  ctx.strokeStyle = ground;
  ctx.lineWidth = 1;
  ctx.stroke();
}

function paintLabels(ctx: CanvasRenderingContext2D, scene: Scene): void {
  const { palette, hovered, selected, snap } = scene;
  ctx.font = palette.font;
  ctx.textBaseline = 'middle';
  ctx.fillStyle = palette.text;
  for (const { bubble, shape } of scene.shown) {
    const isMeant = bubble.id === hovered || bubble.id === selected;
    ctx.globalAlpha = (isMeant ? 1 : shape.labelAlpha) * (isDim(scene, bubble) ? DIMMED_LABEL : 1);
    if (ctx.globalAlpha === 0) continue;
    ctx.fillText(labelOf(bubble), snap(shape.x + shape.labelX), snap(shape.y + shape.labelY));
  }
}
