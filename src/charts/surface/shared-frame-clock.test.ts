import { expect, it, vi } from 'vitest';
import { SharedFrameClock } from './shared-frame-clock';

function start() {
  const upstream: ((time: number) => void)[] = [];
  const cancelUpstream = vi.fn();
  const clock = new SharedFrameClock((flush) => upstream.push(flush), cancelUpstream);
  return { clock, upstream, cancelUpstream };
}

it('answers all requests of a frame with one of the browser, in their order', () => {
  const { clock, upstream } = start();
  const drawn: unknown[] = [];
  const again = (time: number) => {
    drawn.push(['a', time]);
    clock.request(() => drawn.push('next'));
  };
  expect([clock.request(again), clock.request((time) => drawn.push(['b', time]))]).toEqual([1, 2]);
  expect(upstream).toHaveLength(1);
  upstream[0]?.(16);
  expect(drawn).toEqual([
    ['a', 16],
    ['b', 16],
  ]);
  expect(upstream).toHaveLength(2);
});

it('withdraws its request with the last one, and draws on when one callback fails', () => {
  const { clock, upstream, cancelUpstream } = start();
  const reported = vi.fn();
  vi.stubGlobal('reportError', reported);
  const [first, second] = [clock.request(() => {}), clock.request(() => {})];
  clock.cancel(first);
  expect(cancelUpstream).not.toHaveBeenCalled();
  clock.cancel(second);
  expect(cancelUpstream).toHaveBeenCalledOnce();

  const draw = vi.fn();
  clock.request(() => {
    throw new Error('broken');
  });
  clock.request(draw);
  upstream.at(-1)?.(32);
  expect(draw).toHaveBeenCalledWith(32);
  expect(reported).toHaveBeenCalledOnce();
  vi.unstubAllGlobals();
});

it('is over for good once destroyed', () => {
  const { clock, cancelUpstream } = start();
  clock.request(() => {});
  clock.destroy();
  clock.destroy();
  expect(cancelUpstream).toHaveBeenCalledOnce();
  clock.cancel(1);
  expect(() => clock.request(() => {})).toThrow('SharedFrameClock has been destroyed');
});
