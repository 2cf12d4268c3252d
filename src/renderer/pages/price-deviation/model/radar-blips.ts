import type { DevlensEpisode } from '@/http/deviations/deviations-contract';
import { type DisplayState, isCurrent } from './event-state';

/** The radar is as wide and high as this, in units of its own. */
export const RADAR_SIZE = 240;
const CENTRE = RADAR_SIZE / 2;
const EDGE = 102;

export interface Blip {
  readonly episode: DevlensEpisode;
  readonly x: number;
  readonly y: number;
  readonly tone: 'net' | 'gross' | 'past';
}

/** The same event always lies in the same direction. */
function angleOf(id: string): number {
  let hash = 0;
  for (const character of id) hash = (Math.imul(hash, 31) + character.charCodeAt(0)) >>> 0;
  return ((hash % 360) * Math.PI) / 180;
}

/** The larger a deviation that can still be seen, the nearer to the centre. */
function radiusOf(amount: number): number {
  if (amount > 500) return 35;
  return amount > 100 ? 65 : 88;
}

export const placeBlips = (episodes: readonly DevlensEpisode[], state: DisplayState): Blip[] =>
  episodes.map((episode) => {
    const current = isCurrent(episode, state);
    const angle = angleOf(episode.id);
    const radius = current ? radiusOf(Math.abs(episode.net_cny ?? 0)) : EDGE;
    const tone = !current ? 'past' : episode.tier === 'gross' ? 'gross' : 'net';
    return { episode, x: CENTRE + radius * Math.cos(angle), y: CENTRE + radius * Math.sin(angle), tone };
  });
