import type { Browser } from 'playwright-core';

interface TraceEvent {
  readonly pid: number;
  readonly tid: number;
  readonly name: string;
  readonly ts: number;
  /** Processor time in microseconds: how busy the machine is besides doesn't count. */
  readonly tdur?: number;
  readonly args?: { readonly name?: string };
}

/** Follows the tasks of all pages until the returned function is called; it yields the longest since the mark, in ms. */
export async function traceTasks(browser: Browser, mark: string): Promise<() => Promise<number>> {
  const devtools = await browser.newBrowserCDPSession();
  const events: TraceEvent[] = [];
  devtools.on('Tracing.dataCollected', ({ value }) => events.push(...(value as unknown as TraceEvent[])));
  await devtools.send('Tracing.start', {
    transferMode: 'ReportEvents',
    categories: 'toplevel,__metadata,blink.user_timing',
  });
  return async () => {
    const complete = new Promise((resolve) => devtools.once('Tracing.tracingComplete', resolve));
    await devtools.send('Tracing.end');
    await complete;
    await devtools.detach();
    const threadOf = ({ pid, tid }: TraceEvent) => `${pid}:${tid}`;
    const pages = new Set(
      events
        .filter(({ name, args }) => name === 'thread_name' && args?.name === 'CrRendererMain')
        .map(threadOf),
    );
    const from = events.find(({ name }) => name === mark)?.ts ?? Number.NaN;
    const times = events.flatMap((event) =>
      pages.has(threadOf(event)) && event.tdur && event.ts >= from ? [event.tdur / 1000] : [],
    );
    return Math.max(0, ...times);
  };
}
