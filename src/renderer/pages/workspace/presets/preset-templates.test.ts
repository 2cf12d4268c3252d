/*
 * Checks each preset against the real grid size, the stored-widget reader and the widget
 * catalogue, so a wrong place or type in the table fails here.
 */
import { expect, test } from 'vitest';
import { findWidgetFacts } from '../../../ground/desk/catalogue/widget-catalogue';
import { readStoredWidgets } from '../../../ground/desk/tabs/stored-widgets';
import { getWorkspaceMembers } from '../../../ground/desk/tabs/widget-members';
import { WORKSPACE_GRID } from '../../../ground/desk/tabs/workspace-tab';
import { PRESET_WORKSPACE_TEMPLATES } from './preset-templates';

test.each(PRESET_WORKSPACE_TEMPLATES)(
  '$name fills the grid with known widgets, none above another',
  ({ widgets }) => {
    // Lists each cell that a widget covers, row by row: at x 14, y 0 and width 5, cell 7 becomes
    // "16,1".
    const taken = widgets.flatMap(({ layout: { x, y, w, h } }) =>
      Array.from({ length: w * h }, (_, cell) => `${x + (cell % w)},${y + Math.floor(cell / w)}`),
    );
    // The right count and no cell twice together mean that widgets lying within the grid leave no
    // gap.
    expect(taken).toHaveLength(WORKSPACE_GRID.column * WORKSPACE_GRID.row);
    expect(new Set(taken).size).toBe(taken.length);
    // Reading a preset as if it had been stored must neither drop nor change anything.
    expect(readStoredWidgets(widgets)).toEqual(widgets);
    for (const { type } of getWorkspaceMembers(widgets)) expect(findWidgetFacts(type)).toBeDefined();
  },
);
