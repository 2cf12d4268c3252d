/*
 * Tests the functions of picked-months by passing the state from one to the next: a month is
 * awaited, then received or given up, and shownSmile tells what a card would draw. The tests share
 * the states asked and picked, which works because the functions return new states and leave the
 * given one as it is.
 */
import { describe, expect, it } from 'vitest';
import type { SkewmapReply } from '@/http/volatility/volatility-contract';
import {
  awaitMonth,
  backToMainMonth,
  giveUpMonth,
  listedPicks,
  NO_PICKS,
  receiveMonths,
  shownSmile,
} from './picked-months';

/** Gold with some months, of which one has a smile. */
function reply(answered: string, atmvol: number, months = ['202602', '202603', '202604']): SkewmapReply {
  // Months without a smile stay as keys with null, because the key says that a month is listed and
  // the value whether it has a smile.
  const records = months.map((month) => [month, month === answered ? { atmvol_tday: atmvol } : null]);
  const ctamap_data = { exp: '202602', prodUnd: 'AU' } as SkewmapReply[string]['ctamap_data'];
  return { AU: { ctamap_data, exp_data: Object.fromEntries(records) } };
}

const main = reply('202602', 20);
const shown = (products: SkewmapReply, picks = NO_PICKS) =>
  products.AU && shownSmile(products.AU, picks.smiles.AU);

describe('picked months', () => {
  const asked = awaitMonth(NO_PICKS, 'AU', '202603');
  const picked = receiveMonths(asked, { AU: '202603' }, reply('202603', 21));

  it('keep the smile that a card has until the picked one is there', () => {
    expect(shown(main, asked)).toEqual({ expiry: '202602', record: { atmvol_tday: 20 } });
    expect(shown(main, picked)).toEqual({ expiry: '202603', record: { atmvol_tday: 21 } });
    expect(picked.awaited).toEqual({});
  });

  it('stay at the last month when the next cannot be had', () => {
    // Giving up 202604 takes away just the wait for it; the smile of 202603 remains.
    const failed = giveUpMonth(awaitMonth(picked, 'AU', '202604'), 'AU', '202604');
    expect(failed).toEqual(picked);
  });

  it('follow the last of several quick picks, in whatever order the answers come', () => {
    // The second pick overwrites the awaited 202603. Its late answer is then neither awaited nor
    // shown, so receiving it and giving it up both change nothing.
    const twice = awaitMonth(asked, 'AU', '202604');
    const late = receiveMonths(twice, { AU: '202603' }, reply('202603', 21));
    expect(giveUpMonth(late, 'AU', '202603')).toEqual(twice);
    const done = receiveMonths(late, { AU: '202604' }, reply('202604', 22));
    expect(shown(main, done)?.expiry).toBe('202604');
  });

  it('leave the main month alone when an answer comes after the way back', () => {
    const back = backToMainMonth(asked, 'AU');
    expect(receiveMonths(back, { AU: '202603' }, reply('202603', 21))).toEqual(NO_PICKS);
  });

  it('are renewed by name only while they are listed', () => {
    expect(listedPicks(picked, main)).toEqual({ AU: '202603' });
    // 202603 is no longer a key here, although the picks still hold its smile.
    const expired = reply('202602', 20, ['202602', '202604']);
    expect(listedPicks(picked, expired)).toEqual({});
    expect(shown(expired, picked)?.expiry).toBe('202602');
  });

  it('show nothing for a product that never had a smile', () => {
    expect(shown(reply('', 0))).toBeNull();
  });
});
