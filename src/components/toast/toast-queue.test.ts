import { beforeEach, describe, expect, it, vi } from 'vitest';
import { createToastQueue, type ToastLibrary } from './toast-queue';

type Shown = {
  id: string;
  message: unknown;
  waiting: number;
  onAutoClose?: () => void;
  onDismiss?: () => void;
};

let screen: Shown[];
let library: { [K in keyof ToastLibrary]: ReturnType<typeof vi.fn<ToastLibrary[K]>> };
let queue: ReturnType<typeof createToastQueue>;

const messages = () => screen.map((notice) => notice.message);
const close = (message: string) => screen.find((notice) => notice.message === message)?.onAutoClose?.();

beforeEach(() => {
  screen = [];
  library = {
    show: vi.fn((_type, message, options) => {
      const notice = { ...options, message } as Shown;
      const at = screen.findIndex(({ id }) => id === notice.id);
      screen.splice(at < 0 ? screen.length : at, at < 0 ? 0 : 1, notice);
      notice.onAutoClose = () => {
        screen = screen.filter(({ id }) => id !== notice.id);
        options.onAutoClose?.(notice as never);
      };
    }),
    dismiss: vi.fn((id) => {
      screen = id === undefined ? [] : screen.filter((notice) => notice.id !== id);
      return 'answer';
    }),
  };
  queue = createToastQueue(library);
});

describe('toast queue', () => {
  it('shows three notices and the others as these close, in order', () => {
    const ids = ['a', 'b', 'c', 'd', 'e'].map((message) => queue.enqueueToast('info', message));
    expect(ids.slice(0, 2)).toEqual(['workspace-toast-1', 'workspace-toast-2']);
    expect(messages()).toEqual(['a', 'b', 'c']);
    close('b');
    expect(messages()).toEqual(['a', 'c', 'd']);
    close('a');
    expect(messages()).toEqual(['c', 'd', 'e']);
  });

  it('corrects a notice that is still there, and brings back none that was closed', () => {
    queue.enqueueToast('warning', '尚有 2 手未成交', { id: 'stop' });
    queue.enqueueToast('warning', '尚有 1 手未成交', { id: 'stop', corrects: true });
    expect(messages()).toEqual(['尚有 1 手未成交']);
    close('尚有 1 手未成交');
    queue.enqueueToast('success', '已全部成交', { id: 'stop', corrects: true });
    expect(messages()).toEqual([]);
  });

  it('shows a failure at once in place of good news, none of which comes after it', () => {
    for (const message of ['已提交', '成交 1', '成交 2', '成交 3']) queue.enqueueToast('success', message);
    queue.enqueueToast('loading', '撤单中', { id: 'cancel' });
    queue.enqueueToast('error', '下单失败');
    expect(messages()).toEqual(['成交 1', '成交 2', '下单失败']);
    queue.enqueueToast('error', '撤单失败', { id: 'cancel' });
    queue.enqueueToast('warning', '委托状态未知');
    queue.enqueueToast('error', '断线');
    queue.enqueueToast('error', '资金不足');
    expect(messages()).toEqual(['下单失败', '撤单失败', '委托状态未知']);
    queue.enqueueToast('info', '已登录');
    for (const message of messages()) close(message as string);
    expect(messages()).toEqual(['断线', '资金不足', '已登录']);
  });

  it('lets no failure wait for news that took no place', () => {
    for (const message of ['a', 'b']) queue.enqueueToast('warning', message);
    queue.enqueueToast('info', 'c');
    queue.enqueueToast('success', '成交', { short: '成交' });
    queue.enqueueToast('error', '下单失败');
    expect(messages()).toEqual(['a', 'b', '成交', '下单失败']);
  });

  it.each([
    ['stands until it is closed', { duration: Number.POSITIVE_INFINITY }, ['a', '提交中', 'b', '已停止']],
    ['takes the place of a notice on the screen', { id: 'order' }, ['a', '已停止', 'b']],
  ])('shows no earlier good news after a failure that %s', (_how, options, shown) => {
    queue.enqueueToast('info', 'a');
    queue.enqueueToast('loading', '提交中', { id: 'order' });
    for (const message of ['b', '已启动']) queue.enqueueToast('success', message);
    queue.enqueueToast('error', '已停止', options);
    expect(messages()).toEqual(shown);
    close('a');
    expect(messages()).toEqual(shown.slice(1));
  });

  it('gives what stands until it is closed a place besides the three', () => {
    for (const message of ['a', 'b', 'c', 'd']) queue.enqueueToast('info', message);
    queue.enqueueToast('error', 'stands', { duration: Number.POSITIVE_INFINITY });
    expect(messages()).toEqual(['a', 'b', 'c', 'stands']);
    close('a');
    expect(messages()).toEqual(['b', 'c', 'stands', 'd']);
  });

  it('shows one at a time of what stands until it is closed, the newest first, but errors before warnings', () => {
    let now = 0;
    vi.spyOn(performance, 'now').mockImplementation(() => now);
    const stand = (type: 'error' | 'warning', id: string, options = {}) => {
      queue.enqueueToast(type, id, { id, duration: Number.POSITIVE_INFINITY, ...options });
      now += 400;
    };
    const shown = () => screen.map(({ message, waiting }) => `${message} ${waiting}`);
    for (const id of ['a', 'b', 'c']) stand('warning', id);
    // They came together.
    expect(shown()).toEqual(['a 2']);
    now += 1000;
    stand('warning', 'd');
    expect(shown()).toEqual(['d 3']);
    stand('error', 'refused');
    stand('warning', 'e');
    expect(shown()).toEqual(['refused 5']);
    now += 1000;
    queue.enqueueToast('success', 'a is done', { id: 'a', corrects: true });
    // That was no news, nor is what is corrected.
    stand('error', 'failed');
    now += 1000;
    stand('error', 'refused', { corrects: true });
    expect(shown()).toEqual(['failed 5']);
    close('failed');
    queue.enqueueToast('warning', 'b is in part', { id: 'b', corrects: true });
    queue.dismissQueuedToast('c');
    expect(shown()).toEqual(['b is in part 0']);
    close('b is in part');
    expect(shown()).toEqual(['refused 2']);
    queue.enqueueToast('success', 'sent after all', { id: 'refused' });
    expect(shown()).toEqual(['sent after all 0', 'e 1']);
    close('e');
    expect(shown()).toEqual(['sent after all 0', 'd 0']);
    vi.restoreAllMocks();
  });

  it('puts aside what stands while a refused order is told of, but no news', () => {
    const stand = (type: 'error' | 'warning', id: string, options = {}) =>
      queue.enqueueToast(type, id, { id, duration: Number.POSITIVE_INFINITY, ...options });
    stand('warning', 'left');
    queue.enqueueToast('loading', 'sending', { id: 'order' });
    expect(messages()).toEqual(['left', 'sending']);
    queue.enqueueToast('error', 'refused', { id: 'order' });
    stand('warning', 'still left', { id: 'left', corrects: true });
    expect(messages()).toEqual(['refused']);
    close('refused');
    expect(messages()).toEqual(['still left']);
    close('still left');

    queue.enqueueToast('error', 'refused again');
    stand('warning', 'new');
    expect(messages()).toEqual(['refused again']);
    stand('error', 'failed');
    expect(messages()).toEqual(['refused again', 'failed']);
    queue.enqueueToast('warning', 'sent in part');
    close('refused again');
    expect(messages()).toEqual(['sent in part']);
    close('sent in part');
    expect(messages()).toEqual(['failed']);
  });

  it('updates by id, on screen and while waiting, without another slot', () => {
    queue.enqueueToast('loading', '委托提交中', { id: 'order', description: 'm2605 买入 3 手' });
    for (const message of ['b', 'c', 'd']) queue.enqueueToast('info', message, { id: message });
    queue.enqueueToast('info', 'e');
    queue.enqueueToast('error', '委托被拒', { id: 'order' });
    queue.enqueueToast('info', 'new d', { id: 'd' });
    expect(messages()).toEqual(['委托被拒', 'b', 'c']);
    expect(library.show).toHaveBeenLastCalledWith(
      'error',
      '委托被拒',
      expect.objectContaining({ id: 'order' }),
    );
    expect(screen[0]).toHaveProperty('description', undefined);
    close('b');
    expect(messages()).toEqual(['委托被拒', 'c', 'new d']);
  });

  it('frees the slot though the caller’s own callback or the library fails', () => {
    queue.enqueueToast('info', 'a', {
      onAutoClose: () => {
        throw new Error('callback');
      },
    });
    for (const message of ['b', 'c', 'd', 'e']) queue.enqueueToast('info', message);
    expect(() => close('a')).toThrow('callback');
    expect(messages()).toEqual(['b', 'c', 'd']);

    queue.dismissQueuedToast();
    library.show.mockImplementationOnce(() => {
      throw new Error('library');
    });
    expect(() => queue.enqueueToast('info', 'lost')).toThrow('library');
    for (const message of ['f', 'g', 'h']) queue.enqueueToast('info', message);
    expect(messages()).toEqual(['f', 'g', 'h']);
  });

  it('dismisses what waits, what shows, what it does not know, and everything', () => {
    for (const id of ['a', 'b', 'c', 'd', 'e']) queue.enqueueToast('info', id, { id });
    expect(queue.dismissQueuedToast('d')).toBe('d');
    expect(library.dismiss).not.toHaveBeenCalled();
    expect(queue.dismissQueuedToast('a')).toBe('answer');
    expect(messages()).toEqual(['b', 'c', 'e']);
    queue.dismissQueuedToast('elsewhere');
    expect(library.dismiss).toHaveBeenLastCalledWith('elsewhere');
    queue.enqueueToast('info', 'f');
    queue.dismissQueuedToast();
    expect(messages()).toEqual([]);
  });

  it('shows an id that comes back while its last notice still fades, and keeps its slot from that one', () => {
    queue.enqueueToast('info', 'first', { id: 'order' });
    const [first] = screen;
    queue.dismissQueuedToast('order');
    queue.enqueueToast('error', 'second', { id: 'order' });
    expect(screen[0]?.id).not.toBe(first?.id);

    first?.onDismiss?.();
    for (const message of ['b', 'c', 'd']) queue.enqueueToast('info', message);
    expect(messages()).toEqual(['second', 'b', 'c']);
  });
});
