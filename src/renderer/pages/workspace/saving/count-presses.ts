import { isSecondHalf } from '@/ui/double-click';

const MODIFIERS = ['Shift', 'Control', 'Alt', 'Meta'];

/** The second click of a double click, a key that is held and one that does nothing by itself begin nothing new. */
const isNew = (event: Event) =>
  event instanceof KeyboardEvent
    ? !event.repeat && !MODIFIERS.includes(event.key)
    : !isSecondHalf(event as MouseEvent);

/** Counts the keys and buttons that the user presses in this window, until it is stopped. */
export function countPresses() {
  const end = new AbortController();
  let count = 0;
  const note = (event: Event) => {
    if (isNew(event)) count += 1;
  };
  for (const type of ['keydown', 'mousedown']) {
    window.addEventListener(type, note, { capture: true, signal: end.signal });
  }
  return { read: () => count, stop: () => end.abort() };
}
