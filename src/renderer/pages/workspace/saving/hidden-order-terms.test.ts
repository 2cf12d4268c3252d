import { expect, it } from 'vitest';
import { withoutHiddenOrderTerms } from './hidden-order-terms';

it('takes from a template’s flash orders what nobody can see on them, in groups too', () => {
  const layout = { x: 0, y: 0, w: 5, h: 10 };
  const hidden = { skipOrderConfirm: true, hedgeFlag: 'HEDGE' };
  const ladder = (id: string) => ({ id, type: 'ladderOrder', config: { volume: 5, ...hidden } });
  const chart = { id: 'c', type: 'chart', config: hidden };
  const group = { id: 'g', kind: 'group', activeWidgetId: 'b', layout, members: [ladder('b'), chart] };
  const shown = { config: { volume: 5 } };
  const cleaned = withoutHiddenOrderTerms([{ ...ladder('a'), layout }, group]);
  expect(cleaned).toMatchObject([shown, { members: [shown, chart] }]);
  expect(JSON.stringify(cleaned).match(/HEDGE/g)).toHaveLength(1);
});
