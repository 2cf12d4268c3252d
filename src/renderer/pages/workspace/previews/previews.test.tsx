// @vitest-environment happy-dom
import { cleanup, render } from '@testing-library/react';
import { afterEach, expect, it } from 'vitest';
import { WIDGETS } from '../../../ground/desk/catalogue/widget-catalogue';
import { PICTURES } from './pictures';
import { SvgPreview } from './SvgPreview';

afterEach(cleanup);

it('has a picture of its own for every widget', () => {
  const names = WIDGETS.filter((widget) => !widget.forDevelopment).map(({ preview }) => preview);
  expect(names.filter((name) => !PICTURES.has(name))).toEqual([]);
  expect(new Set(names).size).toBe(names.length);
});

it('finds a picture in any case, and holds the place of one that is missing', () => {
  const markup = (name: string) => render(<SvgPreview name={name} size={48} />).container.firstElementChild;
  expect(markup('ORDERS-Previews')?.outerHTML).toBe(markup('orders-previews')?.outerHTML);
  expect(markup('nothing')?.getAttribute('style')).toContain('width: 48px; height: 48px');
});

it('lets copies of a picture refer to nothing but their own parts', () => {
  const all = () => [...PICTURES.keys()].map((name) => <SvgPreview key={name} name={name} />);
  const { container } = render([<div key="one">{all()}</div>, <div key="other">{all()}</div>]);
  const ids = [...container.querySelectorAll('[id]')].map(({ id }) => id);
  expect(ids.length).toBeGreaterThan(0);
  expect(new Set(ids).size).toBe(ids.length);
  for (const [, id] of container.innerHTML.matchAll(/url\(#(.+?)\)/g)) expect(ids).toContain(id);
});
