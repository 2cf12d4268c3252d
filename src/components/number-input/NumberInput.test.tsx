// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, describe, expect, it } from 'vitest';
import { NumberInput, type NumberInputProps, ORDER_QUANTITY_QUICK_VALUES } from './NumberInput';

afterEach(cleanup);

const field = () => screen.getByRole('textbox') as HTMLInputElement;

/** An owner that takes every number it is told, unless it refuses. */
function Owner({ refuses, log, ...props }: NumberInputProps & { refuses?: boolean; log: unknown[] }) {
  const [value, setValue] = useState(props.value);
  return (
    <NumberInput
      {...props}
      value={value}
      onChange={(next) => {
        log.push(next);
        if (!refuses) setValue(next);
      }}
      onBlur={() => log.push('blur')}
    />
  );
}

function put(text: string) {
  fireEvent.change(field(), { target: { value: text } });
}

const act = {
  type: (text: string) => {
    for (const key of text) put(field().value + key);
  },
  paste: put,
  clear: () => put(''),
  press: (key: string) => fireEvent.keyDown(field(), { key }),
  pressWithAlt: (key: string) => fireEvent.keyDown(field(), { key, altKey: true }),
  click: (name: string) => fireEvent.click(screen.getByRole('button', { name })),
  compose: (text: string) => {
    fireEvent.compositionStart(field());
    put(field().value + text);
    fireEvent.compositionEnd(field(), { data: text });
  },
  leave: () => fireEvent.blur(field()),
};

type Step = { [K in keyof typeof act]: [K, ...Parameters<(typeof act)[K]>] }[keyof typeof act];
type Case = [
  name: string,
  props: NumberInputProps & { refuses?: boolean },
  steps: Step[],
  shows: string,
  log: unknown[],
];

const CASES: Case[] = [
  ['a price, digit by digit', {}, [['type', '58.5']], '58.5', [5, 58, 58, 58.5]],
  ['a second point is refused', {}, [['type', '1.2.']], '1.2', [1, 1, 1.2]],
  ['a Chinese full stop is a point', {}, [['type', '58。5']], '58.5', [5, 58, 58, 58.5]],
  ['letters, plus and exponent are refused', {}, [['type', '+1e5x']], '15', [1, 15]],
  ['a pasted "1,234.50" is refused whole', { value: 7 }, [['paste', '1,234.50']], '7', []],
  ['pasted full-width digits are refused whole', { value: 7 }, [['paste', '１２']], '7', []],
  ['a pasted plain number is taken', { value: 7 }, [['paste', '1234.50']], '1234.50', [1234.5]],
  ['pinyin typed over a number leaves it alone', { value: 7 }, [['compose', 'wu']], '7', []],
  ['a composed digit counts once, when it is final', { value: 7 }, [['compose', '5']], '75', [75]],
  [
    'a lone minus reports nothing and gives way',
    { value: 7 },
    [['clear'], ['type', '-'], ['leave']],
    '7',
    ['blur'],
  ],
  ['an emptied field shows its number again', { value: 7 }, [['clear'], ['leave']], '7', ['blur']],
  ['below the minimum until left', { min: 1 }, [['type', '0'], ['leave']], '1', [0, 1, 'blur']],
  [
    'typed digits stay exact, shown ones are fixed',
    { fractionDigits: 2 },
    [['paste', '1.234'], ['leave']],
    '1.23',
    [1.234, 'blur'],
  ],
  [
    'Enter changes nothing',
    { min: 5 },
    [
      ['type', '1'],
      ['press', 'Enter'],
    ],
    '1',
    [1],
  ],
  ['steps leave no residue', { value: 0.2, step: 0.1 }, [['press', 'ArrowUp']], '0.3', [0.3, 'blur']],
  ['steps down to the minimum', { value: 3, step: 5, min: 1 }, [['press', 'ArrowDown']], '1', [1, 'blur']],
  ['leaves Alt+↓ to the watchlist', { value: 3 }, [['pressWithAlt', 'ArrowDown']], '3', []],
  ['steps up from an empty field', {}, [['press', 'ArrowUp']], '1', [1, 'blur']],
  ['a step up does not lift to the minimum', { value: 1, min: 10 }, [['press', 'ArrowUp']], '2', [2, 'blur']],
  [
    'steps by button',
    { value: 58.5, step: 0.5, fractionDigits: 1 },
    [['click', 'Increase']],
    '59.0',
    [59, 'blur'],
  ],
  ['a number below a millionth stays readable', { value: 0.0000005 }, [], '0.0000005', []],
  ['a refused number gives way', { value: 7, refuses: true }, [['paste', '9'], ['leave']], '7', [9, 'blur']],
  ['no number, no text', { value: Number.POSITIVE_INFINITY }, [], '', []],
];

describe('number input', () => {
  it.each(CASES)('%s', (_name, props, steps, shows, expected) => {
    const log: unknown[] = [];
    render(<Owner {...props} log={log} />);
    if (steps.some(([kind]) => kind !== 'click')) fireEvent.focus(field());
    for (const [kind, ...args] of steps) (act[kind] as (...args: string[]) => void)(...args);
    expect(field().value).toBe(shows);
    expect(log).toEqual(expected);
  });

  it('keeps the caret where a refused character was typed', () => {
    render(<Owner value={1234} log={[]} />);
    fireEvent.focus(field());
    fireEvent.input(field(), { data: 'x', target: { value: '1x234', selectionStart: 2, selectionEnd: 2 } });
    expect([field().value, field().selectionStart, field().selectionEnd]).toEqual(['1234', 1, 1]);
  });

  it('follows its owner at rest and leaves a text in the making alone', () => {
    const { rerender } = render(<NumberInput value={1} />);
    rerender(<NumberInput value={2} />);
    expect(field().value).toBe('2');
    fireEvent.focus(field());
    rerender(<NumberInput value={3} />);
    expect(field().value).toBe('2');
    rerender(<NumberInput value={3} disabled />);
    expect(field().value).toBe('3');
  });

  it('offers the quick values within its range on a click and closes on Escape', async () => {
    const log: unknown[] = [];
    render(<Owner value={1} max={4} quickValues={ORDER_QUANTITY_QUICK_VALUES} log={log} />);
    const offered = () =>
      screen.queryAllByRole('button', { name: /^\d+$/ }).map((button) => button.textContent);
    fireEvent.focus(field());
    expect(offered()).toEqual([]);
    fireEvent.click(field());
    await screen.findByRole('button', { name: '4' });
    expect(offered()).toEqual(['1', '2', '3', '4']);
    act.press('Escape');
    expect(offered()).toEqual([]);
    fireEvent.click(field());
    fireEvent.click(await screen.findByRole('button', { name: '3' }));
    expect([field().value, log, offered()]).toEqual(['3', [3], []]);
  });
});
