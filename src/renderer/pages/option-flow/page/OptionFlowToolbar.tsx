/*
 * Builds the menu of the page from two actions, a switch for the filter panel and the column
 * chooser. Both are controlled from outside: the state comes in as props and each change goes back
 * through a callback.
 */
import { PanelRightOpenIcon } from 'lucide-react';
import { ColumnToggler } from '@/components/column-config/ColumnToggler';
import type { ColumnConfigEntry } from '@/components/column-config/column-list';
import { MoreMenuContainer } from '@/components/decorative/MoreMenuContainer';
import { getDefaultOptionFlowColumnConfig } from '../table/flow-columns';

interface Props {
  isFilterVisible: boolean;
  /**
   * Sets the dot on the filter action whether or not the panel is open, so conditions in force can
   * be noticed while it is closed.
   */
  isFiltered: boolean;
  onToggleFilter: () => void;
  columns: readonly ColumnConfigEntry[];
  onSaveColumnConfig: (config: ColumnConfigEntry[]) => void;
}

export const OptionFlowToolbar = ({
  isFilterVisible,
  isFiltered,
  onToggleFilter,
  columns,
  onSaveColumnConfig,
}: Props) => (
  <MoreMenuContainer
    actions={[
      {
        key: 'filter',
        label: '高级筛选',
        icon: <PanelRightOpenIcon />,
        isActive: isFilterVisible,
        dot: isFiltered && '筛选条件生效中',
        rotateIconOnActive: true,
        onClick: onToggleFilter,
      },
      {
        type: 'custom',
        key: 'columns',
        // The defaults are handed over as a function, so they are built when the chooser calls for
        // them and not at each render.
        render: () => (
          <ColumnToggler
            columns={columns}
            onSave={onSaveColumnConfig}
            getDefaultColumns={getDefaultOptionFlowColumnConfig}
          />
        ),
      },
    ]}
  />
);
