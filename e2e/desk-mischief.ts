import type { Page } from 'playwright-core';
import { findWidgetFacts } from '@/renderer/ground/desk/catalogue/widget-catalogue';
import type { Random } from '@/renderer/pages/workspace/saving/testing/random-steps';
import type { DeskMouse, Frame, Place } from './desk-mouse';

const EDGES = ['n', 'e', 's', 'w', 'ne', 'se', 'sw', 'nw'];

/** Does something with the mouse that a user might do, sensible or not. Returns what it was. */
export async function fiddle(page: Page, mouse: DeskMouse, random: Random): Promise<string> {
  const isIn = (percent: number) => random(100) < percent;
  const choose = <Item>(items: readonly Item[]) => items[random(items.length)]!;
  const way = [random(49) - 24, random(49) - 24] as const;
  const frames = await mouse.frames();
  const frame = choose(frames);
  const group = frames.find(({ members }) => members.length > 0);
  const interlude = isIn(15) ? () => page.keyboard.press(choose(['Escape', 'r', 'Control'])) : undefined;

  if (group && isIn(30)) {
    const member = choose(group.members);
    await mouse.pullOut(member, way, interlude);
    return `pull ${member} out of ${group.id} by ${way}`;
  }
  if (isIn(40)) {
    const edge = choose(EDGES);
    await mouse.resize(frame.id, edge, way, interlude);
    return `resize ${frame.id} at ${edge} by ${way}`;
  }
  const merges = isIn(40);
  if (merges) await page.keyboard.down('Control');
  await mouse.move(frame.id, way, interlude);
  if (merges) await page.keyboard.up('Control');
  return `${merges ? 'merge' : 'move'} ${frame.id} by ${way}`;
}

const overlaps = (a: Place, b: Place) =>
  a.x < b.x + b.w && b.x < a.x + a.w && a.y < b.y + b.h && b.y < a.y + a.h;

/** What is wrong with the desk; nothing when every widget is there, whole, on its own cells and where it is seen. */
export function findDamage(frames: readonly Frame[], types: Readonly<Record<string, string>>): string[] {
  const damage: string[] = [];
  const widgetsOf = ({ id, members }: Frame) => (members.length > 0 ? members : [id]);
  const present = frames.flatMap(widgetsOf).sort().join();
  if (present !== Object.keys(types).sort().join()) damage.push(`widgets are ${present}`);
  for (const [index, frame] of frames.entries()) {
    const { id, x, y, w, h, seen } = frame;
    if (x < 0 || y < 0 || x + w > 24 || y + h > 24) damage.push(`${id} lies outside`);
    for (const widget of widgetsOf(frame)) {
      const least = findWidgetFacts(types[widget] ?? '')?.minSize ?? { w: 1, h: 1 };
      if (w < least.w || h < least.h) damage.push(`${widget} is too small: ${w} × ${h}`);
    }
    const isSeenThere = [seen.x - x, seen.y - y, seen.w - w, seen.h - h].every((off) => Math.abs(off) < 0.2);
    if (!isSeenThere) damage.push(`${id} is at ${[x, y, w, h]} and seen at ${Object.values(seen)}`);
    for (const other of frames.slice(index + 1)) {
      if (overlaps(frame, other)) damage.push(`${id} covers ${other.id}`);
    }
  }
  return damage;
}
