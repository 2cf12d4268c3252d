import { Link2Icon, Link2OffIcon, TriangleAlertIcon } from 'lucide-react';
import { formatNumber, isFiniteNumber } from '@/shared-core/format/numbers';
import { type CatalogueExpiry, formatMMDD } from '@/shared-core/instruments/expiry';
import type { OptionItem } from '@/strategy-core/strategy/option-item';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { BasisField } from './BasisField';
import { ExpirationSelectorForModal } from './ExpirationSelectorForModal';
import { LegCard } from './LegCard';
import { formatPositionPriceValue } from './leg-input';
import { getOptionWarningMessage } from './option-warnings';
import { QuantityField } from './QuantityField';
import { QuantityLimitNote } from './QuantityLimitNote';

interface Props {
  item: OptionItem;
  hasMultipleOptions: boolean;
  /** The quantities of all option legs change together. */
  isLinked: boolean;
  availableExpirations: readonly CatalogueExpiry[];
  onToggleQuantityLink: () => void;
  onQuantityChange: (quantity: number, isStep?: boolean) => void;
  onBasisChange: (price: number) => void;
  onSwitchOptionType: () => void;
  onOptionExpirationChange: (expirationDate: string) => void;
  onDelete: () => void;
  onClose: () => void;
}

const KINDS = {
  call: { label: '看涨', className: 'text-up' },
  put: { label: '看跌', className: 'text-down' },
} as const;

const GREEKS = [
  { key: 'delta', label: 'Delta', decimals: 3 },
  { key: 'gamma', label: 'Gamma', decimals: 4 },
  { key: 'vega', label: 'Vega', decimals: 3 },
  { key: 'theta', label: 'Theta', decimals: 4 },
] as const;

const formatFigure = (value: number, decimals: number) =>
  isFiniteNumber(value) ? formatNumber(value, decimals) : '--';

/** One option leg: its contract, its quote, and what can be done with it. */
export function OptionCardModal({ item, hasMultipleOptions, isLinked, ...props }: Props) {
  const { quote, quantity, priceFormat, isCall } = item;
  const { greeks, series } = item.instrument;
  const [kind, otherKind] = isCall ? [KINDS.call, KINDS.put] : [KINDS.put, KINDS.call];
  const expirationDate = series.expiration.string;
  const warning = getOptionWarningMessage(item);
  const LinkIcon = isLinked ? Link2Icon : Link2OffIcon;
  const linkTitle = isLinked ? '关联期权数量' : '解除关联';
  return (
    <LegCard
      title={
        <>
          {item.strike || item.desiredStrike} <span className={kind.className}>{kind.label}</span>期权{' '}
          <span className="font-normal text-muted-foreground">{formatMMDD(expirationDate)}</span>
        </>
      }
      description="期权详情信息，包含价格、买卖价、持仓量和到期日等数据。"
      onClose={props.onClose}
    >
      {warning && (
        <p className="flex items-center gap-1.5 rounded-md bg-destructive-soft px-2 py-1 text-destructive">
          <TriangleAlertIcon aria-hidden="true" className="size-3.5 shrink-0" />
          {warning}
        </p>
      )}
      <div className="grid grid-cols-2 gap-3">
        <QuantityField quantity={quantity} onChange={props.onQuantityChange}>
          {hasMultipleOptions && (
            <Button
              variant="ghost"
              size="icon-mini"
              title={linkTitle}
              aria-label="关联期权数量"
              aria-pressed={isLinked}
              onClick={props.onToggleQuantityLink}
            >
              <LinkIcon className={cn(isLinked && 'text-primary-ink')} />
            </Button>
          )}
        </QuantityField>
        <BasisField item={item} maxLength={6} placeholder="0.0000" onChange={props.onBasisChange} />
      </div>
      <dl className="grid grid-cols-4 gap-1.5">
        <Tile label="买价" className="text-down">
          {formatPositionPriceValue(quote.bid, priceFormat)}
        </Tile>
        <Tile label="卖价" className="text-up">
          {formatPositionPriceValue(quote.ask, priceFormat)}
        </Tile>
        <Tile label="持仓量">{quote.oi || 0}</Tile>
        <Tile label="隐波">{formatFigure(quote.iv, 2)}</Tile>
        {GREEKS.map(({ key, label, decimals }) => (
          <Tile key={key} label={label}>
            {formatFigure(greeks[key], decimals)}
          </Tile>
        ))}
      </dl>
      <QuantityLimitNote quantity={quantity} />
      {expirationDate && (
        <ExpirationSelectorForModal
          availableExpirations={props.availableExpirations}
          currentExpirationDate={expirationDate}
          onOptionExpirationChange={props.onOptionExpirationChange}
        />
      )}
      <div className="flex justify-end gap-2">
        <Button variant="outline" size="xs" onClick={props.onSwitchOptionType}>
          切换至<span className={otherKind.className}>{otherKind.label}</span>
        </Button>
        <Button variant="destructive" size="xs" onClick={props.onDelete}>
          删除
        </Button>
      </div>
    </LegCard>
  );
}

const Tile = ({
  label,
  className,
  children,
}: {
  label: string;
  className?: string;
  children: string | number;
}) => (
  <div className="rounded-md bg-muted px-1 py-1.5 text-center">
    <dt className="text-2xs text-muted-foreground">{label}</dt>
    <dd className={cn('tabular-nums', className)}>{children}</dd>
  </div>
);
