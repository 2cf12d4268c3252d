// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest';
import { refuseStrayInput } from './stray-input';
import { inOrderOf } from './use-steady-order';

vi.useFakeTimers({ toFake: ['performance'] });
refuseStrayInput();

const pressed: string[] = [];
const point = (type: string, thing: string, x: number, more: PointerEventInit = {}) =>
  document
    .querySelector(`#${thing} button`)!
    .dispatchEvent(
      new PointerEvent(type, { bubbles: true, cancelable: true, screenX: x, screenY: 5, ...more }),
    );
/** The pointer goes there, or the thing comes to the pointer. */
const arrive = (thing: string, x: number) => point('pointerover', thing, x);
const moveTo = (thing: string, x: number) => {
  arrive(thing, x);
  point('pointermove', thing, x);
};
const click = (thing: string, x: number) => {
  pressed.length = 0;
  point('pointerdown', thing, x);
  point('click', thing, x, { detail: 1 });
  return pressed.join();
};

beforeEach(() => {
  const row = (id: string) => `<tr id="${id}"><td><button>撤单</button></td></tr>`;
  document.body.innerHTML = `<table>${row('a')}${row('b')}</table><p id="page"><button>全部撤单</button></p>
    <section id="notice" role="dialog"><button>×</button></section>
    <div id="backdrop" class="modal-backdrop"><button></button></div>`;
  for (const button of document.querySelectorAll('button')) {
    button.addEventListener('click', () => pressed.push(button.closest('[id]')!.id));
  }
  vi.advanceTimersByTime(5000);
  moveTo('a', 1);
});

it('takes a click on what the pointer was moved to, however often and soon', () => {
  expect([click('a', 1), click('a', 1)]).toEqual(['a', 'a']);
  moveTo('b', 2);
  expect(click('b', 2)).toBe('b');
});

it('takes none on the row that has come in its place, until the pointer has moved and some time has passed', () => {
  // Nobody has told of it yet, as when the rows move with the click itself.
  expect(click('b', 1)).toBe('');
  vi.advanceTimersByTime(1000);
  expect(click('b', 1)).toBe('');
  point('pointermove', 'b', 2);
  expect(click('b', 2)).toBe('b');

  arrive('a', 2);
  point('pointermove', 'a', 3);
  expect(click('a', 3)).toBe('');
  vi.advanceTimersByTime(301);
  expect(click('a', 3)).toBe('a');
});

it('takes none at once on a row that has come in its place under a trembling hand', () => {
  const found = vi.spyOn(document, 'elementFromPoint');
  found.mockReturnValue(document.querySelector('#b button'));
  moveTo('b', 2);
  expect(click('b', 2)).toBe('');
  vi.advanceTimersByTime(301);
  expect(click('b', 2)).toBe('b');

  found.mockReturnValue(document.querySelector('#b button'));
  moveTo('a', 3);
  expect(click('a', 3)).toBe('a');
  found.mockRestore();
});

it('takes none on what a notice has uncovered', () => {
  moveTo('notice', 4);
  expect([click('notice', 4), click('page', 4)]).toEqual(['notice', '']);
  moveTo('page', 5);
  expect(click('page', 5)).toBe('page');
});

it('closes the next notice in the place of the last one, but not at once', () => {
  const notice = (id: string) => `<li id="${id}" data-sonner-toast><button data-close-button>×</button></li>`;
  document.body.insertAdjacentHTML('beforeend', notice('first') + notice('next'));
  for (const button of document.querySelectorAll('[data-close-button]')) {
    button.addEventListener('click', () => pressed.push(button.closest('[id]')!.id));
  }
  moveTo('first', 4);
  expect(click('first', 4)).toBe('first');
  arrive('page', 4);
  // It slides in, and its × comes last.
  document
    .querySelector('#next')!
    .dispatchEvent(new PointerEvent('pointerover', { bubbles: true, screenX: 4, screenY: 5 }));
  arrive('next', 4);
  expect(click('next', 4)).toBe('');
  vi.advanceTimersByTime(301);
  expect(click('next', 4)).toBe('next');
  arrive('page', 4);
  vi.advanceTimersByTime(301);
  expect(click('page', 4)).toBe('');
});

it.each([
  ['page', 'notice'],
  ['b', 'notice'],
  ['b', 'backdrop'],
])(
  'takes one on what the pointer has rested on all the while that something lay over it, but not at once: %s, %s',
  (thing, cover) => {
    moveTo(thing, 5);
    for (const _time of [1, 2]) {
      arrive(cover, 5);
      arrive('notice', 5);
      arrive(thing, 5);
      expect(click(thing, 5)).toBe('');
      vi.advanceTimersByTime(301);
      expect(click(thing, 5)).toBe(thing);
    }

    arrive(cover, 5);
    for (const other of ['a', thing]) {
      expect(click(other, 5)).toBe('');
      vi.advanceTimersByTime(301);
      expect(click(other, 5)).toBe('');
    }
  },
);

it('forgets what was covered once the pointer has gone elsewhere', () => {
  moveTo('a', 5);
  arrive('notice', 5);
  for (const x of [60, 5]) moveTo('notice', x);
  arrive('a', 5);
  vi.advanceTimersByTime(301);
  expect(click('a', 5)).toBe('');
});

it.each([
  ['had only come under the pointer itself', () => arrive('b', 1), 1],
  ['lies under a notice to which the pointer was moved', () => moveTo('b', 1), 60],
])('takes none on what is uncovered and %s', (_case, reach, x) => {
  reach();
  arrive('notice', x);
  point('pointermove', 'notice', x);
  arrive('b', x);
  vi.advanceTimersByTime(301);
  expect(click('b', x)).toBe('');
});

it('takes one on what the user has scrolled there', () => {
  document.body.dispatchEvent(new WheelEvent('wheel', { bubbles: true }));
  arrive('b', 1);
  expect(click('b', 1)).toBe('b');
});

it('takes none at once on what another product has brought there by a key', () => {
  const turn = new KeyboardEvent('keydown', { key: 'ArrowDown', altKey: true, bubbles: true });
  document.body.dispatchEvent(turn);
  arrive('b', 1);
  expect(click('b', 1)).toBe('');
  vi.advanceTimersByTime(301);
  expect(click('b', 1)).toBe('b');
});

it.each(['Enter', ' '])('lets a held %j press no second button', (key) => {
  const press = (repeat: boolean) =>
    document
      .querySelector('#notice button')!
      .dispatchEvent(new KeyboardEvent('keydown', { key, repeat, bubbles: true, cancelable: true }));
  expect([press(false), press(true)]).toEqual([true, false]);
});

it('lets the key that sends tickets press no other button', () => {
  pressed.length = 0;
  for (const shiftKey of [true, false]) point('click', 'page', 1, { shiftKey });
  expect(pressed).toEqual(['page']);
});

it('lets the second half of a double press answer no question, nor begin anything when one has been answered', () => {
  const press = (selector: string, more: KeyboardEventInit = {}) =>
    document
      .querySelector(selector)!
      .dispatchEvent(
        new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true, ...more }),
      );
  const focus = (selector: string) => document.querySelector<HTMLElement>(selector)!.focus();
  const [opener, answer, field] = ['#page button', '#notice button', '#notice input'];
  document.querySelector('#notice')!.append(document.createElement('input'));
  focus(opener);
  vi.advanceTimersByTime(1000);
  expect(press(opener)).toBe(true);
  focus(answer);
  expect([press(answer), press(answer, { key: ' ' }), press('body'), press(field)]).toEqual([
    false,
    false,
    false,
    true,
  ]);
  vi.advanceTimersByTime(400);
  expect(press(answer)).toBe(true);
  focus(opener);
  expect(press(opener)).toBe(false);
  vi.advanceTimersByTime(400);
  expect(press(opener)).toBe(true);
  // Who types first has seen where he is.
  focus(field);
  focus(answer);
  expect(press(answer)).toBe(true);
});

it('keeps rows in their order, and new ones where they belong', () => {
  const row = (id: string, subRows?: string) => ({
    id,
    ...(subRows && { subRows: [...subRows].map((sub) => ({ id: sub })) }),
  });
  const arrange = (before: string, now: string) =>
    inOrderOf(
      [...before],
      [...now].map((id) => row(id)),
      ({ id }) => id,
    )
      .map(({ id }) => id)
      .join('');
  expect([arrange('abc', 'cba'), arrange('abc', 'cxbay'), arrange('abc', 'xca')]).toEqual([
    'abc',
    'aybcx',
    'xac',
  ]);
  expect(inOrderOf([...'gab'], [row('g', 'ba')], ({ id }) => id)).toEqual([row('g', 'ab')]);
});
