// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { IndicatorParameters } from './IndicatorParameters';

afterEach(cleanup);

it.each([
  ['MACD', [12, 9], ['12', '9', '']],
  ['MA', [5, 10, 20, 30, 60], ['5', '10', '20', '30', '60']],
  ['OI', [], []],
])('offers for %s every usual period, also one that was dropped', (id, values, offered) => {
  const onSave = vi.fn();
  render(<IndicatorParameters id={id} values={values} onSave={onSave} />);
  fireEvent.click(screen.getByRole('button', { name: `设置${id}指标` }));
  const fields = screen.queryAllByLabelText<HTMLInputElement>(/^参数\d$/);
  expect(fields.map(({ value }) => value)).toEqual(offered);
  fireEvent.click(screen.getByRole('button', { name: '确定' }));
  expect(onSave).toHaveBeenCalledWith(id, values);
});
