import { SearchIcon } from 'lucide-react';
import { MultiSelect } from '../../../shared/market-parts/multi-select/MultiSelect';
import type { MultiSelectOption } from '../../../shared/market-parts/multi-select/options';

interface Props {
  options: readonly MultiSelectOption[];
  /** Null for all, those included that come later. */
  selectedValues: string[] | null;
  onValuesChange: (values: string[] | null) => void;
}

export const MarketProductFilterBar = ({ options, selectedValues, onValuesChange }: Props) => (
  <MultiSelect
    options={options}
    value={selectedValues ?? options.map(({ value }) => value)}
    onValueChange={(values) => {
      const isAll = options.length > 0 && options.every(({ value }) => values.includes(value));
      onValuesChange(isAll ? null : values);
    }}
    allSelectedLabel="全部品种"
    placeholder="未选择品种"
    searchPlaceholder="搜索品种代码或名称..."
    emptyText="无匹配品种"
    ariaLabel="选择品种"
    maxCount={3}
    triggerIcon={SearchIcon}
    modal
    className="w-56"
  />
);
