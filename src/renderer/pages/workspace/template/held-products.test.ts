import { expect, it } from 'vitest';
import { withoutHeldProducts } from './held-products';

const layout = { x: 0, y: 0, w: 8, h: 8 };
const held = {
  expandedUnderlyingIds: ['沪铜'],
  knownUnderlyingIds: ['沪铜', '豆粕'],
  positionGrouping: 'product',
};

it('names none of the products that a table has folded, also in a frame that several share', () => {
  const members = [
    { id: 'a', type: 'positions', config: held },
    { id: 'b', type: 'positionRisk', config: held },
  ];
  const widgets = [
    { id: 'c', type: 'positions', layout, config: held },
    { id: 'd', kind: 'group' as const, layout, activeWidgetId: 'a', members },
  ];
  const shared = withoutHeldProducts(widgets);
  expect(JSON.stringify(shared)).not.toMatch(/沪铜|豆粕/);
  expect(shared[0]).toMatchObject({ config: { positionGrouping: 'product' } });
  expect(withoutHeldProducts(shared)).toBe(shared);
});
