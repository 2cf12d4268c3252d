// @vitest-environment happy-dom
import { expect, it } from 'vitest';
import { boxIn, elementScale, pointIn } from './page-scale';

it('counts pointers and other elements in the pixels of a scaled page', () => {
  const page = document.createElement('div');
  page.style.setProperty('--page-scale', '1.25');
  const chart = document.createElement('div');
  const tip = document.createElement('div');
  page.append(chart, tip);
  document.body.append(page);
  chart.getBoundingClientRect = () => new DOMRect(100, 50, 500, 250);
  tip.getBoundingClientRect = () => new DOMRect(225, 75, 125, 25);
  Object.defineProperty(chart, 'clientLeft', { value: 1 });

  expect(elementScale(chart)).toBe(1.25);
  expect(pointIn(chart, { clientX: 350, clientY: 175 })).toEqual({ x: 199, y: 100 });
  expect(boxIn(chart, tip)).toEqual({ left: 99, top: 20, width: 100, height: 20 });
  expect(elementScale(document.body)).toBe(1);
});
