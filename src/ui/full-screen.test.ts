// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest';
import { showWholeWindowForDialogs } from './full-screen';

afterEach(() => {
  document.body.replaceChildren();
  Object.assign(document, { fullscreenElement: null });
});

it.each([
  ['a question beside the element', (_: Element) => document.body, 'alertdialog', 1],
  ['what opens inside it', (element: Element) => element, 'dialog', 0],
  ['a list', () => document.body, 'listbox', 0],
])(
  'ends the full screen of an element for what nobody would see: %s',
  async (_name, placeOf, role, times) => {
    const element = document.body.appendChild(document.createElement('section'));
    const exitFullscreen = vi.fn(async () => {});
    Object.assign(document, { fullscreenElement: element, exitFullscreen });
    const stop = showWholeWindowForDialogs(element);

    const layer = document.createElement('div');
    layer.innerHTML = `<div role="${role}"></div>`;
    placeOf(element).append(layer);
    await Promise.resolve();
    stop();
    document.body.append(layer.cloneNode(true));
    await Promise.resolve();
    expect(exitFullscreen).toHaveBeenCalledTimes(times);
  },
);
