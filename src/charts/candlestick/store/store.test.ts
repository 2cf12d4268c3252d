/*
 * Drives a whole store through a fake loader that only records requests, so each test decides when
 * and in which order answers and live bars arrive. The setup leaves one open 'init' request, and
 * the tests check the list, the places on screen and the actions that follow.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { Bar } from '../bar';
import type { Chart } from '../contract';
import type { DataLoader, MoreBars } from './data-loader';
import { createStore, type StoreImp } from './store';

type Request = Parameters<DataLoader['getBars']>[0];

/**
 * The end is exclusive and a bar's number is its time in seconds: bars(100, 110) gives ten bars
 * stamped 100_000 to 109_000, each closing at its own number.
 */
const bars = (from: number, to: number): Bar[] =>
  Array.from({ length: to - from }, (_, at) => ({
    timestamp: (from + at) * 1000,
    open: from + at,
    high: from + at + 1,
    low: from + at - 1,
    close: from + at,
  }));

let requests: Request[];
let push: (bar: Bar) => void;
let store: StoreImp;
const chart = { layout: vi.fn(), updatePane: vi.fn() };

// The width is set first, so that answered bars have a place on screen. The loader comes last, and
// only then does a request reach `requests`.
beforeEach(() => {
  vi.clearAllMocks();
  requests = [];
  store = createStore(chart as unknown as Chart, {});
  store.setTotalBarSpace(500);
  store.setSymbol({ ticker: 'm2605' });
  store.setPeriod({ type: 'second', span: 1 });
  store.setDataLoader({
    getBars: (request) => requests.push(request),
    subscribeBar: ({ callback }) => {
      push = callback;
    },
  });
});

/**
 * Answers the oldest open request and takes it off the list, so requests made in consequence move
 * up to index 0.
 */
const answer = (list: Bar[], more?: MoreBars) => requests.shift()?.callback(list, more);

test('asks for older bars at the left end, and keeps those on screen in their places', () => {
  // Ten bars do not fill the 500 pixels, so the range starts at 0 and the store asks for older
  // ones at once.
  answer(bars(100, 110), { forward: true });
  const place = store.dataIndexToCoordinate(0);
  expect(requests[0]).toMatchObject({ type: 'forward', timestamp: 100_000 });
  answer(bars(50, 100), false);
  expect(store.getDataList()).toHaveLength(60);
  // Fifty bars went in front, so the former index 0 is now 50 and must have the same coordinate.
  expect(store.dataIndexToCoordinate(50)).toBe(place);
  expect(requests).toEqual([]);
});

test('an answer that comes after another symbol was chosen is not shown as its bars', () => {
  // Held without being taken off, so the new symbol's request stands at index 1.
  const late = requests[0]!;
  store.setSymbol({ ticker: 'rb2605' });
  late.callback(bars(0, 5));
  expect(store.getDataList()).toEqual([]);
  requests[1]!.callback(bars(10, 12));
  expect(store.getDataList()).toHaveLength(2);
  // An empty late answer must not clear the new symbol's bars either.
  late.callback([]);
  expect(store.getDataList()).toHaveLength(2);
});

test('live bars of the symbol before are not heard any more', () => {
  answer(bars(0, 5));
  // `push` is overwritten on the next subscription, so the first symbol's callback is kept here.
  const former = push;
  store.setSymbol({ ticker: 'rb2605' });
  former(bars(9, 10)[0]!);
  expect(store.getDataList()).toEqual([]);
});

test('a live bar replaces the last, follows it, or is too old', () => {
  answer(bars(0, 100));
  const list = store.getDataList();
  push({ ...bars(99, 100)[0]!, close: 7 });
  expect(list.at(-1)?.close).toBe(7);
  push(bars(100, 101)[0]!);
  // Bar 50 is older than the last one and not the one before it, so the length stays at 101.
  push(bars(50, 51)[0]!);
  expect(store.getDataList()).toBe(list);
  expect(list).toHaveLength(101);
});

test('who looks at the past keeps it when a bar is added, also in the middle of a drag', () => {
  answer(bars(0, 100));
  store.startScroll();
  store.scroll(300);
  const place = store.dataIndexToCoordinate(50);
  push(bars(100, 101)[0]!);
  expect(store.dataIndexToCoordinate(50)).toBe(place);
  // The same distance again: the added bar lowered both `rightSpace` and the start of the drag by
  // one, so the result is the same place. Had only `rightSpace` moved, the chart would jump by a
  // bar here.
  store.scroll(300);
  expect(store.dataIndexToCoordinate(50)).toBe(place);
});

test('zooming keeps the bar under the pointer, and refuses what is out of bounds whole', () => {
  answer(bars(0, 1000));
  const zoomed = vi.fn();
  store.subscribeAction('onZoom', zoomed);
  const index = store.coordinateToFloatIndex(200);
  store.zoom(5, { x: 200 });
  // From 10 to 15 pixels a bar, hence the scale of 1.5 reported below.
  expect(store.getBarSpace().bar).toBe(15);
  expect(store.coordinateToFloatIndex(200)).toBeCloseTo(index);
  expect(zoomed).toHaveBeenCalledExactlyOnceWith({ scale: 1.5 });
  store.setBarSpace(48);
  store.zoom(1, { x: 200 });
  expect(store.getBarSpace().bar).toBe(48);
  store.setZoomEnabled(false);
  store.zoom(-1);
  expect(store.getBarSpace().bar).toBe(48);
  expect(zoomed).toHaveBeenCalledOnce();
});

test('the crosshair points at the newest bar without a pointer, and at times beyond the bars with one', () => {
  answer(bars(0, 100));
  const moved = vi.fn();
  store.subscribeAction('onCrosshairChange', moved);
  store.setCrosshair();
  expect(store.getCrosshair()).toMatchObject({ dataIndex: 99, kLineData: { close: 99 } });
  expect(moved).not.toHaveBeenCalled();
  const x = store.dataIndexToCoordinate(103);
  store.setCrosshair({ x, y: 5, paneId: 'candle_pane' });
  // Index 103 lies past the last bar: `dataIndex` stays at 99, while `realDataIndex` and the time
  // go on by the period of one second.
  expect(store.getCrosshair()).toMatchObject({ dataIndex: 99, realDataIndex: 103, timestamp: 103_000 });
  // The same place a second time must not be announced again.
  store.setCrosshair({ x, y: 5, paneId: 'candle_pane' });
  expect(moved).toHaveBeenCalledExactlyOnceWith({ x, y: 5, paneId: 'candle_pane' });
});

test('a hidden chart keeps its place among the bars', () => {
  answer(bars(0, 100));
  const range = store.getVisibleRange();
  store.setTotalBarSpace(0);
  // Checks for the same object, so the range was not even worked out anew.
  expect(store.getVisibleRange()).toBe(range);
});
