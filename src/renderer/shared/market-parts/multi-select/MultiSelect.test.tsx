// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, expect, it } from 'vitest';
import { MultiSelect, type MultiSelectProps } from './MultiSelect';

afterEach(cleanup);

const metals = { key: 'metal', label: '有色' };
const oils = { key: 'oil', label: '油脂' };
const options = [
  { value: 'y', label: '豆油', underlying: 'Y', group: oils },
  { value: 'cu', label: '沪铜', underlying: 'CU', group: metals },
  { value: 'al', label: '沪铝', underlying: 'AL', group: metals },
  { value: 'm', label: '豆粕', underlying: 'M', group: oils },
];
const all = options.map(({ value }) => value);

let sent: string[][];

function Owner({ value: initial = [], ...props }: MultiSelectProps) {
  const [value, setValue] = useState<readonly string[]>(initial);
  return (
    <MultiSelect
      options={options}
      ariaLabel="品种"
      {...props}
      value={value}
      onValueChange={(next) => {
        sent.push(next);
        setValue(next);
      }}
    />
  );
}

function draw(props: MultiSelectProps = {}) {
  sent = [];
  render(<Owner {...props} />);
}
const trigger = () => screen.getByRole('button', { name: '品种' });
const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));
const search = (text: string) => fireEvent.change(screen.getByRole('textbox'), { target: { value: text } });
const rows = () => screen.queryAllByRole('button', { name: /^[沪豆]/ }).map(({ textContent }) => textContent);

it.each<[string, MultiSelectProps, string]>([
  ['nothing chosen', {}, '选择选项'],
  ['labels in the order of choosing', { value: ['m', 'cu', 'gone'] }, '豆粕、沪铜'],
  ['a count when there are more than fit', { value: all }, '已选 4 项'],
  ['no filter', { value: all, allSelectedLabel: '全部品种' }, '全部品种'],
])('trigger: %s', (_name, props, text) => {
  draw(props);
  expect(trigger().textContent).toBe(text);
});

it('groups by sector, searches over all fields and selects only what a search shows', () => {
  draw({ value: ['gone'] });
  fireEvent.click(trigger());
  expect(rows()).toEqual(['豆粕M', '豆油Y', '沪铝AL', '沪铜CU']);
  press('折叠有色');
  expect(rows()).toHaveLength(2);
  search('hl');
  expect(rows()).toEqual(['沪铝AL']);
  search(' 沪铜 CU');
  expect(rows()).toEqual(['沪铜CU']);
  press('全选有色');
  expect(screen.getByRole('button', { name: '取消全选有色' }).getAttribute('aria-pressed')).toBe('true');
  search('');
  expect(rows()).toHaveLength(2);
  expect(sent).toEqual([['gone', 'cu']]);
});

it('takes the best match on Enter, once, and none for a group of several', () => {
  draw({ value: all, allSelectedLabel: '全部品种' });
  fireEvent.click(trigger());
  const enter = () => fireEvent.keyDown(screen.getByRole('textbox'), { key: 'Enter' });
  search('油脂');
  enter();
  expect(sent).toEqual([]);
  search('Y');
  enter();
  enter();
  expect(sent).toEqual([['y']]);
  search('沪');
  enter();
  expect(sent.at(-1)).toEqual(['y', 'al']);
});

it('does not search for a syllable that is still being composed', () => {
  draw();
  fireEvent.click(trigger());
  const field = screen.getByRole('textbox');
  fireEvent.input(field, { target: { value: 'dou' }, isComposing: true });
  expect(rows()).toHaveLength(4);
  fireEvent.input(field, { target: { value: '豆' }, isComposing: true });
  fireEvent.compositionEnd(field);
  expect(rows()).toHaveLength(2);
});

it('goes from no filter to none chosen and back, with its list open', async () => {
  draw({ value: all, allSelectedLabel: '全部品种' });
  fireEvent.click(trigger());
  press('取消全选');
  expect(trigger().textContent).toBe('选择选项');
  // The list begins to watch for presses outside of it, and looks at one, a task later.
  const nextTask = () => act(() => new Promise<void>((resolve) => setTimeout(resolve)));
  await nextTask();
  fireEvent.pointerDown(screen.getByRole('button', { name: '重置为全部品种' }).firstElementChild!);
  press('重置为全部品种');
  await nextTask();
  expect(rows()).toHaveLength(4);
  expect(sent).toEqual([[], all]);
  expect(screen.queryByRole('button', { name: '重置为全部品种' })).toBeNull();
});

it('never empties a single choice and closes after it, forgetting the search', () => {
  draw({ value: ['m'], singleSelect: true });
  fireEvent.click(trigger());
  expect(screen.queryByRole('button', { name: /^全选/ })).toBeNull();
  search('豆');
  press(/^豆粕/);
  expect([sent, rows()]).toEqual([[], []]);
  fireEvent.click(trigger());
  press(/^沪铜/);
  expect(sent).toEqual([['cu']]);
});
