export const nextFrame = () => new Promise<number>((resolve) => requestAnimationFrame(resolve));

/** Runs a step in every frame and gives the times between the frames. */
export async function drawFrames(milliseconds: number, step: () => void): Promise<number[]> {
  const times: number[] = [];
  const start = await nextFrame();
  for (let last = start; last - start < milliseconds; ) {
    step();
    const now = await nextFrame();
    times.push(now - last);
    last = now;
  }
  return times;
}

/** How long each step takes until its frame is drawn. */
export async function timeSteps(times: number, step: (round: number) => void): Promise<number[]> {
  const taken: number[] = [];
  for (let round = 0; round < times; round++) {
    await nextFrame();
    const start = performance.now();
    step(round);
    await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
    taken.push(performance.now() - start);
  }
  return taken;
}
