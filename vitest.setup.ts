import { afterAll, vi } from 'vitest';

/*
 * Test files share processes: a new one for each would cost more than most tests. So every file begins here, with
 * modules, a document and a storage of its own.
 */

/** A busy machine is no fault: only what hangs shall fail by the clock. */
const PATIENCE_MS = 30_000;

/** What the process began with, under the names that a test may change. */
const began = globalThis as {
  globalsAtBegin?: Map<string, PropertyDescriptor>;
  __endListening?: (() => void)[];
};

function restoreGlobals(): void {
  const names = Object.getOwnPropertyNames(globalThis).filter(
    (name) => name !== 'console' && name !== 'globalsAtBegin' && !name.startsWith('__'),
  );
  const describe = (name: string) => Object.getOwnPropertyDescriptor(globalThis, name);
  began.globalsAtBegin ??= new Map(names.map((name) => [name, describe(name)!]));
  for (const name of names) if (!began.globalsAtBegin.has(name)) Reflect.deleteProperty(globalThis, name);
  for (const [name, property] of began.globalsAtBegin) {
    const now = describe(name);
    if (now?.value !== property.value || now?.get !== property.get)
      Object.defineProperty(globalThis, name, property);
  }
}

/** What an earlier file has left listening to the document would answer, or swallow, the presses of this one. */
function silenceDocument(): void {
  for (const end of began.__endListening ?? []) end();
  const ends: (() => void)[] = [];
  began.__endListening = ends;
  for (const target of new Set<EventTarget>([window, document, document.defaultView!])) {
    const listen = target.addEventListener;
    target.addEventListener = (...listener: Parameters<EventTarget['addEventListener']>) => {
      listen.apply(target, listener);
      ends.push(() => target.removeEventListener(...listener));
    };
    ends.push(() => {
      target.addEventListener = listen;
    });
  }
}

vi.useRealTimers();
vi.unstubAllGlobals();
restoreGlobals();
vi.resetModules();

if (typeof document !== 'undefined') {
  const { cleanup, configure } = await import('@testing-library/react');
  configure({ asyncUtilTimeout: PATIENCE_MS });
  // A dialog that stays open would keep the focus from the menus of later files.
  afterAll(cleanup);
  silenceDocument();
  // The library would show again what earlier files have left on the screen.
  const { toast } = await import('sonner');
  toast.dismiss();
  // An address that an earlier file has opened would count as the page on show.
  history.replaceState(null, '', '/');
  document.body.replaceChildren();
  document.documentElement.className = '';
  localStorage.clear();
  sessionStorage.clear();
}

const { waitFor } = vi;
// The process may have it from an earlier file.
if (waitFor.name !== 'waitPatiently') {
  vi.waitFor = function waitPatiently(callback, options) {
    return waitFor(callback, {
      timeout: PATIENCE_MS,
      ...(typeof options === 'number' ? { timeout: options } : options),
    });
  };
}

afterAll(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.unstubAllEnvs();
});
