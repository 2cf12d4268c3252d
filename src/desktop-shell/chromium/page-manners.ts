import type { Shortcut } from '../types';
import type { PageSettings } from './page-messages';
import type { PageLink } from './page-transport';

/**
 * Makes a page behave as a window of an app and not as a web page in a browser. Runs in the page, from its source
 * text: it refers to nothing but its arguments.
 */
export function installManners(settings: PageSettings, link: PageLink): void {
  // The browser reports neither the pointer nor the window's moves to the main process.
  const followPointer = (event: Event) => {
    const { screenX, screenY } = event as MouseEvent;
    // The last event of a drag that ends elsewhere has no place.
    if (screenX || screenY) link.pointer = { x: screenX, y: screenY };
  };
  for (const name of ['pointermove', 'pointerdown', 'pointerup', 'drag', 'dragend']) {
    addEventListener(name, followPointer, { capture: true, passive: true });
  }
  const placed = () => link.report(['placed']);
  let lastPlace = '';
  setInterval(() => {
    const place = [screenX, screenY, outerWidth, outerHeight].join();
    if (place !== lastPlace) placed();
    lastPlace = place;
  }, 400);
  addEventListener('resize', placed);
  document.addEventListener('visibilitychange', placed);
  addEventListener('focus', () => link.report(['focused']));
  addEventListener('blur', () => link.report(['blurred']));

  // Closing the window is the app's decision, so the page holds the browser back; it lets real navigations pass.
  let leaving = false;
  const { navigation } = globalThis as { navigation?: EventTarget };
  navigation?.addEventListener('navigate', (event) => {
    if ((event as Event & { destination: { sameDocument: boolean } }).destination.sameDocument) return;
    leaving = true;
    setTimeout(() => {
      leaving = false;
    }, 100);
  });
  addEventListener('beforeunload', (event) => {
    if (!leaving) event.preventDefault();
  });

  // Outside addresses belong to the user's browser.
  globalThis.open = (url) => {
    link.report(['open', new URL(String(url ?? ''), document.baseURI).href]);
    return null;
  };
  const linkAt = (event: Event) =>
    (event.target as Element | null)?.closest?.('a[href]') as HTMLAnchorElement | null;
  addEventListener('click', (event) => {
    const anchor = linkAt(event);
    if (!anchor || event.defaultPrevented || anchor.hasAttribute('download')) return;
    const inNewWindow = event.ctrlKey || event.metaKey || event.shiftKey || anchor.target === '_blank';
    if (!inNewWindow && anchor.origin === location.origin) return;
    event.preventDefault();
    link.report(['open', anchor.href]);
  });

  // A browser shows the address of the link under the pointer. The app's own addresses mean nothing to the user.
  addEventListener(
    'pointerover',
    (event) => {
      const anchor = linkAt(event);
      const address = anchor?.getAttribute('href');
      if (!anchor || !address || anchor.origin !== location.origin) return;
      const { cursor } = anchor.style;
      anchor.removeAttribute('href');
      anchor.style.cursor ||= 'pointer';
      const restore = () => {
        if (!anchor.hasAttribute('href')) anchor.setAttribute('href', address);
        anchor.style.cursor = cursor;
      };
      // A press needs the address again.
      for (const name of ['pointerleave', 'pointerdown'])
        anchor.addEventListener(name, restore, { once: true });
    },
    true,
  );

  const matches = (event: KeyboardEvent, shortcut: Shortcut) =>
    event.key.toLowerCase() === shortcut.key.toLowerCase() &&
    event.ctrlKey === (shortcut.control ?? false) &&
    event.metaKey === (shortcut.meta ?? false) &&
    event.altKey === (shortcut.alt ?? false) &&
    event.shiftKey === (shortcut.shift ?? false);
  addEventListener(
    'keydown',
    (event) => {
      const index = link.shortcuts.findIndex((shortcut) => matches(event, shortcut));
      if (index < 0) return;
      event.preventDefault();
      event.stopImmediatePropagation();
      link.report(['shortcut', index]);
    },
    true,
  );
  const hasCommand = (event: KeyboardEvent | MouseEvent) =>
    settings.platform === 'darwin' ? event.metaKey : event.ctrlKey;
  // A browser's own commands have no place here: new windows, printing, bookmarks, page source, saving the page, zoom.
  addEventListener('keydown', (event) => {
    const command = hasCommand(event);
    const key = event.key.toLowerCase();
    if (command && key === 'r') {
      event.preventDefault();
      location.reload();
    } else if (command && 'deghjlnopstu+=-_0'.includes(key)) {
      event.preventDefault();
    }
  });
  // F5 would throw away what is being written. It is taken first, as some fields keep their keys to themselves.
  addEventListener('keydown', (event) => event.key === 'F5' && event.preventDefault(), true);
  // Pages that may hold the wheel back scroll less smoothly: this one does while the key for the zoom is down.
  const keepZoom = (event: WheelEvent) => {
    if (hasCommand(event)) event.preventDefault();
  };
  const followCommand = (event: Event) => {
    if (hasCommand(event as KeyboardEvent | PointerEvent))
      addEventListener('wheel', keepZoom, { passive: false });
    else removeEventListener('wheel', keepZoom);
  };
  for (const name of ['keydown', 'keyup', 'pointermove', 'wheel']) {
    addEventListener(name, followCommand, { capture: true, passive: true });
  }
  addEventListener('contextmenu', (event) => {
    const editable = (event.target as Element | null)?.closest?.('input, textarea, [contenteditable]');
    if (!editable && !getSelection()?.toString()) event.preventDefault();
  });

  link.report(['started']);
  if (document.hasFocus()) link.report(['focused']);
  addEventListener('DOMContentLoaded', () => {
    requestAnimationFrame(() => requestAnimationFrame(() => link.report(['painted'])));
  });
}
