import { DIALOGS } from './dialogs';

/** For what has to be seen: while an element has the whole screen for itself, the browser shows nothing else. */
export function showWholeWindow(): void {
  const full = document.fullscreenElement;
  // Where the page itself has the screen, everything is in sight.
  if (full && full !== document.documentElement) document.exitFullscreen().catch(() => undefined);
}

/** Gives the screen back to the window as soon as a dialog or a question opens outside of the element. */
export function showWholeWindowForDialogs(element: Element): () => void {
  const hasDialog = (node: Node) =>
    node instanceof Element &&
    !element.contains(node) &&
    (node.matches(DIALOGS) || node.querySelector(DIALOGS) !== null);
  const observer = new MutationObserver((changes) => {
    if (changes.some(({ addedNodes }) => [...addedNodes].some(hasDialog))) showWholeWindow();
  });
  observer.observe(document.body, { childList: true, subtree: true });
  return () => observer.disconnect();
}
