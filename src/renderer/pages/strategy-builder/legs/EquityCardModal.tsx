import type { EquityItem } from '@/strategy-core/strategy/equity-item';
import { Button } from '@/ui/Button';
import { BasisField } from './BasisField';
import { LegCard } from './LegCard';
import { formatPositionPriceValue } from './leg-input';
import { QuantityField } from './QuantityField';
import { QuantityLimitNote } from './QuantityLimitNote';

export interface EquityEdits {
  onDeleteItem: (item: EquityItem) => void;
  onEquityQuantityChange: (item: EquityItem, quantity: number) => void;
  onEquityBasisChange: (item: EquityItem, price: number) => void;
}

interface Props extends EquityEdits {
  item: EquityItem;
  onClose: () => void;
}

/** One leg on the underlying. */
export function EquityCardModal({ item, onClose, ...edits }: Props) {
  const { instrument, quantity, priceFormat } = item;
  return (
    <LegCard
      title={`${instrument.symbol || '标的'} 标的持仓`}
      description="标的持仓详情信息，包含价格、数量和盈亏数据。"
      onClose={onClose}
    >
      <div className="grid grid-cols-2 gap-3">
        <QuantityField quantity={quantity} onChange={(next) => edits.onEquityQuantityChange(item, next)} />
        <BasisField
          item={item}
          maxLength={8}
          placeholder="0.00"
          onChange={(price) => edits.onEquityBasisChange(item, price)}
        />
      </div>
      <p className="flex justify-between">
        <span className="text-muted-foreground">最新价</span>
        <span className="tabular-nums">{formatPositionPriceValue(instrument.quote.last, priceFormat)}</span>
      </p>
      <QuantityLimitNote quantity={quantity} />
      <Button
        variant="destructive"
        size="xs"
        onClick={() => {
          edits.onDeleteItem(item);
          onClose();
        }}
      >
        删除
      </Button>
    </LegCard>
  );
}
