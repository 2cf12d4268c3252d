// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';
import { type Hotkey, type HotkeyChart, handleHotkey, normalizeKeys } from './hotkeys';

// The rows cover sides written in the wrong order, names for the same key, a plus sign as the key
// itself, and modifiers brought into a fixed order. "Mod" is "ctrl" here because the test's
// browser does not name an Apple system.
test.each([
  ['Shift+ArrowLeft', 'shift+arrowleft'],
  ['Left+Shift', 'shift+arrowleft'],
  ['Shift+NumpadAdd', 'shift+equal'],
  ['Ctrl++', 'ctrl+equal'],
  ['Ctrl+=', 'ctrl+equal'],
  ['Mod+KeyZ', 'ctrl+z'],
  ['Shift+Ctrl+Digit1', 'ctrl+shift+1'],
])('%s is %s', (keys, normalized) => {
  expect(normalizeKeys(keys)).toBe(normalized);
});

/**
 * The zoom mock is handed out beside the chart so that a test can count its calls.
 */
const chartWith = (exclude: string[] = [], enabled = true) => {
  const zoomAtCoordinate = vi.fn();
  const chart: HotkeyChart = {
    getHotKey: () => ({ enabled, exclude }),
    getBarSpace: () => ({ bar: 10 }),
    scrollByDistance: vi.fn(),
    zoomAtCoordinate,
  };
  return { chart, zoomAtCoordinate };
};
const press = (target: EventTarget = document.body) => {
  const event = new KeyboardEvent('keydown', { code: 'Equal', shiftKey: true, cancelable: true });
  // The event is never dispatched, so it has no target of its own; the property on the instance
  // covers the read-only one of the prototype.
  Object.defineProperty(event, 'target', { value: target });
  return event;
};

test.each([
  ['zooms', chartWith(), press(), 1],
  ['not when excluded', chartWith(['zoomIn']), press(), 0],
  ['not when switched off', chartWith([], false), press(), 0],
  ['not while a text is typed', chartWith(), press(document.createElement('input')), 0],
])('Shift with the plus key: %s', (_name, { chart, zoomAtCoordinate }, event, times) => {
  handleHotkey(chart, event);
  expect(zoomAtCoordinate).toHaveBeenCalledTimes(times);
  // A key that runs nothing must keep its default, or typing plus in a field would stop working.
  expect(event.defaultPrevented).toBe(times > 0);
});

test('a later record goes first, and the earlier one when it refuses', () => {
  const ran: string[] = [];
  const record = (name: string, check = true): Hotkey => ({
    name,
    keys: 'Shift+Equal',
    check: () => check,
    action: () => ran.push(name),
  });
  // The records are tried from the end: "third" refuses, "second" runs, and "first" is never
  // reached.
  handleHotkey(chartWith().chart, press(), [record('first'), record('second'), record('third', false)]);
  expect(ran).toEqual(['second']);
});
