import { beforeEach, describe, expect, it } from 'vitest';
import { formatTime, parseDateTime, SECOND_MS } from '@/shared-core/clock';
import { AlertFeed, type AlertFeedState, MAX_OPTION_FLOW_ITEMS, NO_ALERTS } from './alert-feed';
import type { OptionFlowItem } from './option-flow-item';

let feed: AlertFeed;
let state: AlertFeedState;
let publications: number;

beforeEach(() => {
  state = NO_ALERTS;
  publications = 0;
  feed = new AlertFeed((next) => {
    state = next;
    publications += 1;
  });
});

const facts = { contract_code: 'm2609-C-3000', rule_id: 'r001_single_trade', side: 'ask', price: 20 };
const instrument = 'OPT_DCE_M:202609:C:3000';

const MORNING = parseDateTime('2026-03-18 10:00');
/** Alerts are named by their second: the higher, the newer. */
const timeOf = (second: number) => formatTime(MORNING + second * SECOND_MS, 'MM-DD HH:mm:ss');
const secondOf = ({ time }: OptionFlowItem) => (parseDateTime(`2026-${time}`) - MORNING) / SECOND_MS;

const listed = (time: number, other = {}): OptionFlowItem => ({
  time: timeOf(time),
  instrument,
  window_volume: 100,
  ...facts,
  ...other,
});
const live = (time: number, other = {}) =>
  feed.receive({ exch_time: timeOf(time), instr: instrument, window_volume: 100, ...facts, ...other });
const load = (...times: number[]) => feed.load(times.map((time) => listed(time)));

const shown = () => state.items.map(secondOf);
const held = () => state.bufferItems.map(secondOf);

describe('while the list is followed', () => {
  it('shows each alert once, the newest first, in one batch', () => {
    load(2, 1);
    for (const time of [2, 3, 3, 4]) live(time);
    live(5, { side: 'mid' });
    live(0, { exch_time: '' });
    expect(shown()).toEqual([2, 1]);
    feed.publishChanges();
    live(4);
    feed.publishChanges();
    expect(shown()).toEqual([4, 3, 2, 1]);
    expect(publications).toBe(2);
  });

  it('keeps the order of the service where clocks have no date, with live ones on top', () => {
    const at = (time: string) => ({ ...listed(0), time, exp_date: 20260807 as never });
    const times = () => state.items.map(({ time }) => time);
    feed.load(['21:05:00', '14:59:00'].map(at));
    live(0, { exch_time: '21:06:00' });
    feed.publishChanges();
    expect(times()).toEqual(['21:06:00', '21:05:00', '14:59:00']);
    feed.load(['21:06:00', '21:05:30', '21:05:00'].map(at));
    expect(times()).toEqual(['21:06:00', '21:05:30', '21:05:00', '14:59:00']);
  });

  it('tells alerts of one second apart', () => {
    load(1);
    live(1, { window_volume: 101 });
    live(1, { side: 'bid' });
    feed.publishChanges();
    expect(shown()).toEqual([1, 1, 1]);
  });

  it('keeps the newest when there are too many', () => {
    load(1);
    for (let time = 2; time < MAX_OPTION_FLOW_ITEMS + 10; time++) live(time);
    feed.publishChanges();
    expect(shown()).toHaveLength(MAX_OPTION_FLOW_ITEMS);
    expect(shown()[0]).toBe(MAX_OPTION_FLOW_ITEMS + 9);
  });
});

describe('when the list is read again', () => {
  it('fills in what the live side has missed, in its place', () => {
    load(2, 1);
    live(5);
    load(6, 5, 4, 3, 2);
    expect(shown()).toEqual([6, 5, 4, 3, 2, 1]);
  });

  it('gives late alerts their place, too', () => {
    load(5, 4, 1);
    for (const time of [2, 3, 6]) live(time);
    feed.publishChanges();
    expect(shown()).toEqual([6, 5, 4, 3, 2, 1]);
  });

  it('knows that January follows December', () => {
    feed.load([listed(0, { time: '12-31 14:59:00' })]);
    live(0, { exch_time: '01-04 09:00:00' });
    feed.publishChanges();
    expect(state.items.map(({ time }) => time)).toEqual(['01-04 09:00:00', '12-31 14:59:00']);
  });

  it('keeps the earlier alerts after a long break', () => {
    load(2, 1);
    load(9, 8);
    expect(shown()).toEqual([9, 8, 2, 1]);
    load(9, 8);
    expect(publications).toBe(2);
  });
});

describe('while the user reads further down', () => {
  it('holds back what comes, and shows it in front when asked to', () => {
    load(2, 1);
    live(3);
    feed.pause();
    live(4);
    live(4);
    live(5);
    feed.publishChanges();
    expect([shown(), held()]).toEqual([
      [3, 2, 1],
      [5, 4],
    ]);
    live(6);
    feed.flushBuffer();
    expect([shown(), held()]).toEqual([[6, 5, 4, 3, 2, 1], []]);
    live(7);
    feed.publishChanges();
    expect(shown()[0]).toBe(7);
  });

  it('takes no row from him after a long break', () => {
    load(2, 1);
    feed.pause();
    load(9, 8);
    live(10);
    feed.publishChanges();
    expect([shown(), held()]).toEqual([
      [2, 1],
      [10, 9, 8],
    ]);
    feed.flushBuffer();
    expect(shown()).toEqual([10, 9, 8, 2, 1]);
  });

  it('takes what has no room for no news', () => {
    const day = Array.from({ length: MAX_OPTION_FLOW_ITEMS + 500 }, (_, time) => time).reverse();
    load(...day);
    feed.pause();
    load(day.length, ...day);
    expect([shown().length, held()]).toEqual([MAX_OPTION_FLOW_ITEMS, [day.length]]);
  });

  it('lets the oldest go when too many wait', () => {
    load(1);
    feed.pause();
    for (let time = 2; time < MAX_OPTION_FLOW_ITEMS + 10; time++) {
      live(time);
      if (time % 500 === 0) feed.publishChanges();
    }
    feed.publishChanges();
    expect([shown(), held().length, held()[0]]).toEqual([
      [1],
      MAX_OPTION_FLOW_ITEMS,
      MAX_OPTION_FLOW_ITEMS + 9,
    ]);
  });
});
