/*
 * Turns a key press into an action on the chart. The pressed modifiers and key code become a text
 * such as "shift+equal", and a record's written keys are brought into the same form, so that
 * matching is a plain comparison of strings. Both sides must go through the same joining and alias
 * steps, or equal keys would no longer meet. Records are tried from last to first, and the first
 * one that matches, is not excluded and passes its check ends the search.
 */
import { isTextEntryTarget } from '@/ui/text-entry';
import type { HotkeySettings } from '../options';

/** What hot keys may do with a chart. */
export type HotkeyChart = {
  getHotKey(): HotkeySettings;
  getBarSpace(): { bar: number };
  scrollByDistance(distance: number): void;
  zoomAtCoordinate(scale: number): void;
};
type HotkeyParams = { chart: HotkeyChart; event: KeyboardEvent; key: string; hotkey: Hotkey };
export type Hotkey = {
  /**
   * The name that the exclude setting refers to.
   */
  name: string;
  keys: string | string[];
  action: (params: HotkeyParams) => void;
  /** False: the key goes on to the next record. */
  check?: (params: HotkeyParams) => boolean;
  /** Both as the browser's; the default is kept from happening, the event goes on. */
  preventDefault?: boolean;
  /**
   * Happens when set to true, whereas preventing the default happens unless it is set to false.
   */
  stopPropagation?: boolean;
};

const BARS_A_KEY = 3;

const hotkeys: readonly Hotkey[] = [
  {
    name: 'scrollLeft',
    keys: 'Shift+ArrowLeft',
    // With bars 10 wide this is -3 * 10 = -30, so a press moves by the same number of bars at any
    // zoom.
    action: ({ chart }) => chart.scrollByDistance(-BARS_A_KEY * chart.getBarSpace().bar),
  },
  {
    name: 'scrollRight',
    keys: 'Shift+ArrowRight',
    action: ({ chart }) => chart.scrollByDistance(BARS_A_KEY * chart.getBarSpace().bar),
  },
  {
    name: 'zoomIn',
    keys: ['Shift+Equal', 'Shift+NumpadAdd'],
    action: ({ chart }) => chart.zoomAtCoordinate(1.05),
  },
  {
    name: 'zoomOut',
    keys: ['Shift+Minus', 'Shift+NumpadSubtract'],
    action: ({ chart }) => chart.zoomAtCoordinate(0.95),
  },
];

/**
 * Without a navigator the text is empty and the answer is false.
 */
const isAppleSystem = () => /mac|iphone|ipad/i.test(globalThis.navigator?.userAgent ?? '');

const hotkeyModifierAlias = new Map([
  ['command', 'meta'],
  ['cmd', 'meta'],
  ['control', 'ctrl'],
  ['option', 'alt'],
]);

/**
 * Plus and equal share a key, so both names lead to "equal", as do the signs and names of the
 * number pad.
 */
const hotkeyAlias = new Map([
  ...['+', 'plus', 'add', 'numpadadd'].map((key) => [key, 'equal'] as const),
  ...['-', 'subtract', 'numpadsubtract'].map((key) => [key, 'minus'] as const),
  ['esc', 'escape'],
  ['del', 'delete'],
  ...['left', 'right', 'up', 'down'].map((key) => [key, `arrow${key}`] as const),
]);

/**
 * Serves both as the order in the joined text and as the test of whether a part is a modifier.
 */
const hotKeyModifierOrder = ['ctrl', 'alt', 'shift', 'meta'];

/**
 * "keyz" gives "z" and "digit1" gives "1": one of the two groups is filled, and find picks it. "0"
 * counts as filled too, being a text that is not empty. Expects lower case.
 */
const mainKey = (key: string) =>
  /^(?:key([a-z])|digit(\d))$/.exec(key)?.slice(1).find(Boolean) ?? hotkeyAlias.get(key) ?? key;

/**
 * Filtering the fixed order, not the given list, sorts the modifiers and drops duplicates. An
 * empty key falls out, so "Shift" alone gives "shift".
 */
const joined = (modifiers: readonly string[], key: string) =>
  [...hotKeyModifierOrder.filter((one) => modifiers.includes(one)), key].filter(Boolean).join('+');

/** By the place of the key, whatever the keyboard's layout: Shift with "=" reads "shift+equal". */
function pressedKey(
  event: Pick<KeyboardEvent, 'ctrlKey' | 'altKey' | 'shiftKey' | 'metaKey' | 'code'>,
): string {
  const held = { ctrl: event.ctrlKey, alt: event.altKey, shift: event.shiftKey, meta: event.metaKey };
  const modifiers = Object.entries(held).flatMap(([name, isHeld]) => (isHeld ? [name] : []));
  // Pressing Shift by itself reads "shift+shiftleft", which matches none of the built-in records.
  return joined(modifiers, mainKey(event.code.trim().toLowerCase()));
}

/** "Shift+ArrowLeft", "shift+left" and "Left+Shift" are all "shift+arrowleft". */
export function normalizeKeys(keys: string): string {
  // A plus sign at the end is the key, not a divider, so it gets a name before the split: "Ctrl++"
  // becomes "Ctrl+Plus". "=" is named here as well, since the aliases do not hold it.
  const parts = keys
    .replace(/\+\+$/, '+Plus')
    .replace(/\+=$/, '+Equal')
    .split('+')
    .map((part) => part.trim().toLowerCase())
    .map((part) =>
      part === 'mod' ? (isAppleSystem() ? 'meta' : 'ctrl') : (hotkeyModifierAlias.get(part) ?? part),
    );
  // The last part that is no modifier is the key, wherever it stands: "Left+Shift" finds "left".
  // Of two such parts the earlier is dropped.
  const key = parts.findLast((part) => part !== '' && !hotKeyModifierOrder.includes(part)) ?? '';
  return joined(parts, mainKey(key));
}

export const getSupportedHotkeys = (): string[] => hotkeys.map(({ name }) => name);
export const getHotkey = (name: string): Hotkey | null => hotkeys.find((one) => one.name === name) ?? null;

/** Runs the latest record for the pressed keys. */
export function handleHotkey(chart: HotkeyChart, event: KeyboardEvent, records = hotkeys): void {
  const { enabled, exclude } = chart.getHotKey();
  if (!enabled || isTextEntryTarget(event.target)) return;
  const key = pressedKey(event);
  // Reversing makes a copy, so the caller's list keeps its order.
  for (const hotkey of records.toReversed()) {
    if (exclude.includes(hotkey.name) || ![hotkey.keys].flat().some((keys) => normalizeKeys(keys) === key))
      continue;
    const params = { chart, event, key, hotkey };
    if (hotkey.check && !hotkey.check(params)) continue;
    // Done once a record has accepted the key and before its action, so a refused key keeps its
    // default.
    if (hotkey.preventDefault !== false) event.preventDefault();
    if (hotkey.stopPropagation) event.stopPropagation();
    hotkey.action(params);
    return;
  }
}
