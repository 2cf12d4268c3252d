/** With a timer that tests can turn: that of node:timers/promises runs in real time. */
export const pause = (ms: number): Promise<void> => new Promise((resolve) => setTimeout(resolve, ms));
