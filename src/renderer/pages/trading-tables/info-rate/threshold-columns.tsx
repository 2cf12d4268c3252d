import { Trash2Icon } from 'lucide-react';
import { useMemo } from 'react';
import type { DataTableColumn } from '@/components/data-table/table-model';
import { OptionalNumberInput } from '@/components/number-input/OptionalNumberInput';
import type { Exchange, Product } from '@/ctp-trading/records/catalog';
import { THRESHOLD_OPERATORS } from '@/ctp-trading/records/info-rate';
import { Button } from '@/ui/Button';
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/ui/Select';
import type { ThresholdDraftRow } from './threshold-draft';
import { THRESHOLD_INDICATORS } from './threshold-rules';
import type { UpdateDraftRow } from './use-threshold-draft-rows';

const byId = new Intl.Collator('zh-CN');

export function useProductsByExchange(products: readonly Product[]): ReadonlyMap<string, readonly Product[]> {
  return useMemo(() => {
    const groups = new Map<string, Product[]>();
    for (const product of products) {
      const group = groups.get(product.exchangeId);
      if (group) group.push(product);
      else groups.set(product.exchangeId, [product]);
    }
    for (const group of groups.values()) {
      group.sort((one, other) => byId.compare(one.productId, other.productId));
    }
    return groups;
  }, [products]);
}

interface Choice<Value extends string> {
  readonly value: Value;
  readonly label: string;
}

interface ChoiceProps<Value extends string> {
  label: string;
  value: Value | '';
  choices: readonly Choice<Value>[];
  placeholder?: string;
  disabled: boolean;
  onChange: (value: Value) => void;
}

function ChoiceField<Value extends string>(props: ChoiceProps<Value>) {
  const { label, value, choices, placeholder, disabled, onChange } = props;
  return (
    <Select value={value} disabled={disabled} onValueChange={(chosen) => onChange(chosen as Value)}>
      <SelectTrigger size="xs" className="w-full" aria-label={label}>
        <SelectValue placeholder={placeholder} />
      </SelectTrigger>
      <SelectContent className="max-h-72">
        {choices.map((choice) => (
          <SelectItem key={choice.value} value={choice.value}>
            {choice.label}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  );
}

const named = (id: string, name: string): Choice<string> => ({
  value: id,
  label: name ? `${id} - ${name}` : id,
});
const OPERATORS = THRESHOLD_OPERATORS.map((op) => ({ value: op, label: op }));

interface Options {
  readonly exchanges: readonly Exchange[];
  readonly productsByExchange: ReadonlyMap<string, readonly Product[]>;
  readonly isPending: boolean;
  readonly updateRow: UpdateDraftRow;
  readonly removeRule: (id: string) => void;
}

type Column = DataTableColumn<ThresholdDraftRow>;

export function useThresholdDialogColumns(options: Options): readonly Column[] {
  const { exchanges, productsByExchange, isPending, updateRow, removeRule } = options;
  return useMemo((): readonly Column[] => {
    const exchangeChoices = exchanges.map(({ exchangeId, exchangeName }) => named(exchangeId, exchangeName));
    const productChoices = new Map(
      [...productsByExchange].map(([exchangeId, products]) => [
        exchangeId,
        products.map(({ productId, productName }) => named(productId, productName)),
      ]),
    );
    const width = (size: number) => ({ size, minSize: size });
    return [
      {
        id: 'draft-index',
        label: '序号',
        ...width(60),
        meta: { align: 'center' },
        cell: ({ row }) => row.index + 1,
      },
      {
        id: 'draft-exchange',
        label: '交易所',
        ...width(230),
        cell: ({ row: { original: row } }) => (
          <ChoiceField
            label="交易所"
            value={row.exchangeId}
            choices={exchangeChoices}
            placeholder="请选择交易所"
            disabled={isPending}
            onChange={(value) => updateRow(row.id, 'exchangeId', value)}
          />
        ),
      },
      {
        id: 'draft-product',
        label: '品种',
        ...width(250),
        cell: ({ row: { original: row } }) => (
          <ChoiceField
            label="品种"
            value={row.productId}
            choices={productChoices.get(row.exchangeId) ?? []}
            placeholder="请选择品种"
            disabled={isPending || !row.exchangeId}
            onChange={(value) => updateRow(row.id, 'productId', value)}
          />
        ),
      },
      {
        id: 'draft-indicator',
        label: '指标',
        ...width(170),
        cell: ({ row: { original: row } }) => (
          <ChoiceField
            label="指标"
            value={row.indicator}
            choices={THRESHOLD_INDICATORS}
            disabled={isPending}
            onChange={(value) => updateRow(row.id, 'indicator', value)}
          />
        ),
      },
      {
        id: 'draft-op',
        label: '条件',
        ...width(96),
        meta: { align: 'center' },
        cell: ({ row: { original: row } }) => (
          <ChoiceField
            label="条件"
            value={row.op}
            choices={OPERATORS}
            disabled={isPending}
            onChange={(value) => updateRow(row.id, 'op', value)}
          />
        ),
      },
      {
        id: 'draft-threshold',
        label: '数值',
        ...width(120),
        meta: { align: 'right' },
        cell: ({ row: { original: row } }) => (
          <OptionalNumberInput
            aria-label="数值"
            className="h-7"
            min={1}
            step={1}
            value={row.threshold === '' ? undefined : Number(row.threshold)}
            disabled={isPending}
            onChange={(value) => updateRow(row.id, 'threshold', value === undefined ? '' : String(value))}
          />
        ),
      },
      {
        id: 'draft-actions',
        label: '操作',
        ...width(112),
        meta: { align: 'right' },
        cell: ({ row: { original: row } }) => (
          <Button variant="destructive" size="xs" disabled={isPending} onClick={() => removeRule(row.id)}>
            <Trash2Icon />
            删除
          </Button>
        ),
      },
    ];
  }, [exchanges, productsByExchange, isPending, updateRow, removeRule]);
}
