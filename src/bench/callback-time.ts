/** Milliseconds that callbacks have taken in the frame that is being made; only those asked for after this is loaded. */
let spent = 0;
const request = window.requestAnimationFrame.bind(window);
window.requestAnimationFrame = (callback) =>
  request((time) => {
    const start = performance.now();
    callback(time);
    spent += performance.now() - start;
  });

/** The milliseconds that the callbacks of each frame take after a step. */
export async function timeCallbacks(frames: number, step: (round: number) => void): Promise<number[]> {
  const taken: number[] = [];
  for (let round = 0; round < frames; round++) {
    spent = 0;
    step(round);
    await new Promise((resolve) => request(() => setTimeout(resolve)));
    taken.push(spent);
  }
  return taken;
}
