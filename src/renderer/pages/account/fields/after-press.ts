/**
 * For what moves the things below it, as an error line does: when a press of the pointer has led to it, it waits for the
 * click, which would else miss what was pressed.
 */
export function afterPress(run: () => void): void {
  if (!document.querySelector(':active')) {
    run();
    return;
  }
  const end = new AbortController();
  const finish = () => {
    end.abort();
    setTimeout(run);
  };
  for (const type of ['pointerup', 'pointercancel']) {
    addEventListener(type, finish, { capture: true, signal: end.signal });
  }
}
