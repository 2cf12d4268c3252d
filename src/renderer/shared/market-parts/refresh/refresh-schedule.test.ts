import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { type RefreshOptions, RefreshSchedule } from './refresh-schedule';

beforeEach(() => {
  vi.useFakeTimers({ now: Date.parse('2026-03-18T11:20:00+08:00') });
});
afterEach(() => {
  vi.useRealTimers();
});

function watch(options: Partial<RefreshOptions> = {}) {
  let open = true;
  const onRefresh = vi.fn(async () => {});
  const onUnavailable = vi.fn();
  const schedule = new RefreshSchedule(() => ({
    interval: 30,
    cooldown: 10,
    onRefresh,
    onUnavailable,
    checkTradingHours: () => open,
    autoStartImmediately: true,
    trackCountdown: true,
    ...options,
  }));
  const stop = schedule.start();
  const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);
  const setOpen = (next: boolean) => {
    open = next;
  };
  return {
    schedule,
    stop,
    pass,
    setOpen,
    onRefresh,
    onUnavailable,
    text: () => schedule.getState().displayText,
  };
}

it('goes on by itself after a break, also where nobody sees its countdown', async () => {
  const { pass, setOpen, onRefresh, schedule, stop } = watch({ trackCountdown: false });
  await pass(1);
  expect(onRefresh).toHaveBeenCalledTimes(1);
  await pass(31);
  expect(onRefresh).toHaveBeenCalledTimes(2);

  setOpen(false);
  await pass(3600);
  expect(onRefresh, 'one last time after the close').toHaveBeenCalledTimes(3);
  expect(schedule.getState()).toMatchObject({ status: 'market-closed', autoRefreshLabel: '已暂停' });

  setOpen(true);
  await pass(1);
  expect(onRefresh).toHaveBeenCalledTimes(4);
  stop();
  await pass(600);
  expect(onRefresh).toHaveBeenCalledTimes(4);
});

it('counts down, and lets a refresh by hand cool off', async () => {
  const { schedule, pass, onRefresh, text, stop } = watch();
  expect(text()).toBe('刷新中');
  await pass(0);
  expect(text()).toBe('30s');
  await pass(1);
  expect(text()).toBe('29s');
  await schedule.refresh();
  expect(onRefresh, 'not while it runs by itself').toHaveBeenCalledTimes(1);

  schedule.toggleAuto();
  await schedule.refresh();
  expect(schedule.getState()).toMatchObject({ mode: 'cooldown', cooldownLabel: '10s 后可再次手动刷新' });
  expect(text()).toBe('11:20:01');
  await schedule.refresh();
  expect(onRefresh).toHaveBeenCalledTimes(2);
  await pass(10);
  expect(schedule.getState().canManualRefresh).toBe(true);
  await pass(180);
  expect(text()).toBe('延迟 3 分钟');
  stop();
});

it('starts no cool-down after a failure', async () => {
  const onError = vi.fn();
  const { schedule, stop } = watch({
    onError,
    autoStartImmediately: false,
    onRefresh: () => Promise.reject(new Error('offline')),
  });
  schedule.toggleAuto();
  await schedule.refresh();
  expect(onError).toHaveBeenCalledOnce();
  expect(schedule.getState()).toMatchObject({ canManualRefresh: true, status: 'stale' });
  stop();
});

it('says that a closed market has nothing new', async () => {
  const { schedule, setOpen, onRefresh, onUnavailable, stop } = watch({ autoStartImmediately: false });
  schedule.toggleAuto();
  setOpen(false);
  await schedule.refresh();
  schedule.toggleAuto();
  expect(onUnavailable).toHaveBeenCalledTimes(2);
  expect(onRefresh).not.toHaveBeenCalled();
  expect(schedule.getState()).toMatchObject({ displayText: '休市', canToggleAuto: false });
  stop();
});
