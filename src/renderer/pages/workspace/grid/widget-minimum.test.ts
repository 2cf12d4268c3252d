import { expect, it } from 'vitest';
import { useWorkspaceStore } from '../../../ground/desk/tabs/workspace-store';
import { createWidgetDraft } from './add-widget';
import { resolveWidgetMin } from './widget-minimum';

it('takes the least size of the grid before that of the layout, and that before the type’s', () => {
  const layout = { x: 0, y: 0, w: 12, h: 12 };
  const widgets = [
    { ...createWidgetDraft('chart', false, 'plain'), layout },
    { ...createWidgetDraft('chart', false, 'own'), layout: { ...layout, minW: 9 } },
    {
      id: 'group',
      kind: 'group' as const,
      activeWidgetId: 'ladder',
      layout: { ...layout, minW: 9 },
      members: [{ id: 'ladder', type: 'ladderOrder', config: {} }],
    },
  ];
  const tab = { id: 'tab', name: '', icon: '', version: '', sort: 0, activeHotkeysWidgetId: '', widgets };
  useWorkspaceStore.getState().setTabs([tab]);
  expect(resolveWidgetMin('plain')).toEqual({ minW: 6, minH: 8 });
  expect(resolveWidgetMin('own')).toEqual({ minW: 9, minH: 8 });
  expect(resolveWidgetMin('own', { minW: 4.7 })).toEqual({ minW: 4, minH: 8 });
  expect(resolveWidgetMin('ladder')).toEqual({ minW: 4, minH: 10 });
  expect(resolveWidgetMin('gone')).toEqual({ minW: 1, minH: 1 });
});
