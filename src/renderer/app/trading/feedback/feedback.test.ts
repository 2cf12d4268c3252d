import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { CtpFeedback, FeedbackNotification } from '@/bridge';
import type { RequestOutcome } from '@/ctp-trading/requests/request-outcome';
import { createFeedbackReader } from './feedback-reader';
import { createHeldNotices } from './held-notices';
import { createJoinedRefusals } from './joined-refusals';
import { carryOutOffer } from './offered-command';
import { createOffersOfAccount } from './offers-of-account';
import { SerialSoundQueue } from './serial-sound-queue';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

const notice = (fields: Partial<FeedbackNotification> = {}): FeedbackNotification => ({
  type: 'notification',
  title: '委托已成交',
  description: 'rb2610 买 1手',
  tone: 'success',
  ...fields,
});
const sounding = { sound: 'orderFilled', playSound: true } as const;

describe('feedback', () => {
  it.each<[string, { login?: boolean; muted?: boolean }, readonly (CtpFeedback | number)[], string]>([
    ['shows and plays', {}, [notice(sounding)], '♪ toast'],
    ['leaves the sound to another window', {}, [notice({ ...sounding, playSound: false })], 'toast'],
    ['is silent before the state is known', { muted: true }, [notice(sounding)], 'toast'],
    ['says the same once in 1.5 s', {}, [notice(sounding), 1499, notice(sounding)], '♪ toast'],
    ['says it again later', {}, [notice(), 1500, notice()], 'toast toast'],
    ['knows the same by its key', {}, [notice({ dedupKey: 'a' }), notice({ dedupKey: 'b' })], 'toast toast'],
    [
      'plays every sound',
      {},
      [
        { type: 'sound', sound: 'orderSubmitted' },
        { type: 'sound', sound: 'orderSubmitted' },
      ],
      '♪ ♪',
    ],
    [
      'opens a message each time',
      {},
      [notice({ presentation: 'dialog' }), notice({ presentation: 'dialog' })],
      'dialog dialog',
    ],
    [
      'stays away from the login',
      { login: true },
      [notice({ ...sounding, suppressOnLoginRoute: true })],
      'held',
    ],
    [
      'corrects there what is shown already',
      { login: true },
      [notice({ suppressOnLoginRoute: true, corrects: true })],
      'held toast',
    ],
  ])('%s', (_what, { login = false, muted = false }, steps, expected) => {
    const happened: string[] = [];
    const read = createFeedbackReader({
      isLoginRoute: () => login,
      isSoundEnabled: () => !muted,
      playSound: () => happened.push('♪'),
      showDialog: () => happened.push('dialog'),
      showToast: () => happened.push('toast'),
      hold: () => happened.push('held'),
    });
    for (const step of steps) {
      if (typeof step === 'number') vi.advanceTimersByTime(step);
      else read(step);
    }
    expect(happened.join(' ')).toBe(expected);
  });
});

it('keeps what went wrong with orders for the return of their user, and shows it to nobody else', () => {
  const shown: string[] = [];
  const held = createHeldNotices(({ title, corrects }) =>
    shown.push(corrects ? `if there: ${title}` : title),
  );
  const fail = (title: string) => held.hold(notice({ title, tone: 'error', sound: 'newAlertNotification' }));
  fail('before anybody was in');
  held.deliver(1);
  fail('条件单触发失败');
  const unfilled = { id: 'stop-order:a', title: '条件单已触发但未成交', tone: 'warning' } as const;
  held.hold(notice({ ...unfilled, sound: 'newAlertNotification' }));
  held.hold(notice({ ...unfilled, title: '条件单已成交', tone: 'success', corrects: true }));
  const rest = { ...unfilled, id: 'stop-order:b' };
  held.hold(notice({ ...rest, sound: 'newAlertNotification' }));
  // One lot has been sold since.
  held.hold(notice({ ...rest, corrects: true }));
  held.hold(notice({ title: '查询失败', tone: 'error' }));
  held.hold(notice({ title: '委托已成交' }));
  held.deliver(1);
  held.deliver(1);
  fail('of the first user');
  held.deliver(2);
  held.deliver(1);
  expect(shown).toEqual(['条件单触发失败', '条件单已触发但未成交']);
});

it.each<[RequestOutcome | Error, string | undefined]>([
  [{ status: 'sent' }, '条件单已删除'],
  [{ status: 'refused', reason: '系统忙' }, '条件单删除失败'],
  [{ status: 'unknown', reason: '超时' }, '条件单状态未知'],
  [new Error('The main process has told of it'), undefined],
])('says what became of a stop that a notice offered to delete: %o', async (answer, title) => {
  const invokeCtp = async () => {
    if (answer instanceof Error) throw answer;
    return answer;
  };
  const command = { type: 'delete-conditional-order', input: { conditionalId: 'a' } } as const;
  const result = await carryOutOffer(command, { invokeCtp: invokeCtp as never });
  expect(result?.title).toBe(title);
});

it('takes back what notices offer to do with orders when another account logs in', () => {
  const dismiss = vi.fn();
  const name = vi.fn();
  const offers = createOffersOfAccount<Partial<FeedbackNotification>>(dismiss, name);
  const action = { label: '删除条件单', commands: [] };
  offers.begin('site|0');
  const lasting = { stays: 'until-closed' } as const;
  for (const told of ['failure', 'unfilled', 'filled later']) offers.note(told, lasting);
  // Its order has been filled.
  offers.note('unfilled', {});
  offers.end();
  offers.note('filled later', {});
  offers.begin('site|1');
  expect(name.mock.calls).toEqual([['failure', lasting, 'site|0']]);
  const logIn = (account: string, told: string) => {
    offers.end();
    offers.note(told, { action });
    offers.begin(account);
    return dismiss.mock.calls.flat();
  };
  expect(logIn('site|1', 'a')).toEqual([]);
  expect(logIn('site|1', 'b')).toEqual([]);
  expect(logIn('site|2', 'c')).toEqual(['a', 'b']);
  expect(logIn('site|1', 'd')).toEqual(['a', 'b', 'c']);
});

it('takes back on another trading day what offers to cancel orders by their numbers', () => {
  const dismiss = vi.fn();
  const offers = createOffersOfAccount(dismiss, vi.fn());
  const shown: string[] = [];
  const held = createHeldNotices(({ title }) => shown.push(title));
  held.deliver(1);
  const cancelling = {
    label: '撤单',
    commands: [{ type: 'cancel-order', input: { orderSysId: '101' } }],
  } as const;
  const deleting = {
    label: '删除',
    commands: [{ type: 'delete-conditional-order', input: { conditionalId: 'a' } }],
  } as const;
  for (const [title, action] of [
    ['orders', cancelling],
    ['stop', deleting],
  ] as const) {
    offers.note(title, { action });
    held.hold(notice({ title, action, tone: 'warning', sound: 'newAlertNotification' }));
  }
  offers.endDay();
  held.endDay();
  held.deliver(1);
  expect([dismiss.mock.calls, shown]).toEqual([[['orders']], ['stop']]);
});

it('tells of orders that are refused together in the notice of the first, a notice for each reason', () => {
  const shown: Record<string, string> = {};
  const join = createJoinedRefusals(({ description }, id = `notice ${Object.keys(shown).length + 1}`) => {
    shown[id] = description;
    return id;
  });
  const refuse = (order: string, reason: string) =>
    join(notice({ title: '下单失败', description: `${order}, alone`, refusal: { order, reason } }), {
      order,
      reason,
    });
  refuse('1', '资金不足');
  expect(shown).toEqual({ 'notice 1': '1, alone' });
  refuse('a', '休市');
  for (let order = 2; order <= 10; order += 1) {
    vi.advanceTimersByTime(1000);
    refuse(`${order}`, '资金不足');
  }
  vi.advanceTimersByTime(1001);
  refuse('11', '资金不足');
  expect(shown).toEqual({
    'notice 1': ['资金不足', 1, 2, 3, 4, 5, 6, 7, 8, '另有 2 项'].join('\n'),
    'notice 2': 'a, alone',
    'notice 3': '11, alone',
  });
});

it('plays sounds one after another, past failures, and drops what would come too late', async () => {
  const log: string[] = [];
  const queue = new SerialSoundQueue(async (sound: number) => {
    log.push(`${sound} starts`);
    await new Promise((resolve) => setTimeout(resolve, 200));
    log.push(`${sound} ends`);
    if (sound === 1) throw new Error('broken');
  });
  for (let sound = 1; sound <= 12; sound += 1) void queue.enqueue(sound);
  await vi.runAllTimersAsync();
  const kept = Array.from({ length: 10 }, (_, index) => index + 1);
  expect(log).toEqual(kept.flatMap((sound) => [`${sound} starts`, `${sound} ends`]));
});
