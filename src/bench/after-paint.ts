/** Found in the terminal's page by all that runs there: calls back when the next frame has been painted. */
export type AfterPaint = (then: () => void) => void;

/** Runs in the page. */
export function provideAfterPaint(): void {
  const afterPaint: AfterPaint = (then) => {
    // A message is handled after the frame in which it was sent.
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = then;
    requestAnimationFrame(() => port2.postMessage(null));
  };
  Object.assign(globalThis, { afterPaint });
}
