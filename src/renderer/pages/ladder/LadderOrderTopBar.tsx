import { ORDER_QUANTITY_QUICK_VALUES } from '@/components/number-input/NumberInput';
import { OptionalNumberInput } from '@/components/number-input/OptionalNumberInput';
import type { OrderSide } from '@/strategy-core/legs/leg-types';
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/ui/Select';
import { isManualLadderOrderPrice } from '../../shared/trading/instruments/ladder-prices';
import { InstrumentCombobox } from './instrument-picker/InstrumentCombobox';
import { type LadderChoices, type LadderConfig, ladderOffsetOptions } from './ladder-config';
import { ManualPriceField } from './ManualPriceField';
import { QuickOrderButton } from './QuickOrderButton';
import type { LadderContract } from './use-ladder-contract';

const TIME_IN_FORCE_OPTIONS = [
  { value: 'GFD', label: 'GFD（当日有效）' },
  { value: 'FAK', label: 'FAK（立即成交剩余撤销）' },
  { value: 'FOK', label: 'FOK（全部成交否则撤销）' },
] as const;

/** In a narrow widget the words need the room of the arrow: two choices must not look alike. */
const NARROW = 'w-full px-1.5 @max-[18rem]:justify-center @max-[18rem]:[&_svg]:hidden';

/** Six in two lines; in the narrowest widget in three: the buttons, the figures, the choices. */
const TERMS =
  'grid grid-cols-3 gap-1.5 @max-[11rem]:grid-cols-2 ' +
  '@max-[11rem]:[&>:nth-child(1)]:-order-2 @max-[11rem]:[&>:nth-child(3)]:-order-2 ' +
  '@max-[11rem]:[&>:nth-child(2)]:-order-1 @max-[11rem]:[&>:nth-child(5)]:-order-1';

interface Props {
  contract: LadderContract;
  config: LadderChoices;
  manualPrice: number | undefined;
  /** Why nothing can be sent as things are set. */
  refusal: string | undefined;
  isVolumeEmptied: boolean;
  isPlacing: boolean;
  onPick: (instrumentId: string) => void;
  onPatch: (patch: Partial<LadderConfig>) => void;
  /** Without a number when the field has been emptied. */
  onVolumeChange: (volume: number | undefined) => void;
  onPriceChange: (price: number | undefined) => void;
  onPriceStep: (direction: 1 | -1) => void;
  onOrder: (side: OrderSide) => void;
}

/** What the ladder's orders are like, and the two buttons that send one without the ladder. */
export function LadderOrderTopBar(props: Props) {
  const { contract, config, manualPrice, refusal, onPatch } = props;
  const { exchangeId, productClass, tick } = contract;
  const offsets = ladderOffsetOptions(exchangeId, productClass);
  const offset = offsets.find(({ value }) => value === config.offset);
  const hasSendablePrice =
    manualPrice === undefined ? undefined : isManualLadderOrderPrice(manualPrice, tick, productClass);
  const button = { contract, hasSendablePrice, isRefused: refusal !== undefined, onOrder: props.onOrder };
  return (
    <div className="@container grid shrink-0 gap-1.5 border-b p-2" aria-busy={props.isPlacing || undefined}>
      <InstrumentCombobox selectedInstrumentId={contract.instrumentId} onSelect={props.onPick} />
      <div className={TERMS}>
        <QuickOrderButton side="buy" {...button} />
        <ManualPriceField
          price={manualPrice}
          tick={tick}
          isInvalid={hasSendablePrice === false}
          onChange={props.onPriceChange}
          onStep={props.onPriceStep}
        />
        <QuickOrderButton side="sell" {...button} />
        <Select
          value={config.offset ?? ''}
          onValueChange={(offset) => onPatch({ offset: offset as LadderConfig['offset'] })}
        >
          <SelectTrigger size="xs" aria-label="开平" className={NARROW}>
            <SelectValue placeholder="开平">{offset?.short ?? offset?.label}</SelectValue>
          </SelectTrigger>
          <SelectContent>
            {offsets.map(({ value, label }) => (
              <SelectItem key={value} value={value}>
                {label}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
        <OptionalNumberInput
          aria-label="手数"
          className="h-7"
          value={props.isVolumeEmptied ? undefined : config.volume}
          min={1}
          step={1}
          fractionDigits={0}
          quickValues={ORDER_QUANTITY_QUICK_VALUES}
          placeholder="手数"
          onChange={props.onVolumeChange}
        />
        <Select
          value={config.timeInForce}
          onValueChange={(timeInForce) =>
            onPatch({ timeInForce: timeInForce as LadderConfig['timeInForce'] })
          }
        >
          <SelectTrigger size="xs" aria-label="有效期" className={NARROW}>
            <SelectValue placeholder="有效期">{config.timeInForce}</SelectValue>
          </SelectTrigger>
          <SelectContent>
            {TIME_IN_FORCE_OPTIONS.map(({ value, label }) => (
              <SelectItem key={value} value={value}>
                {label}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
      </div>
      {refusal && (
        <p role="status" className="text-2xs text-destructive">
          {refusal}
        </p>
      )}
    </div>
  );
}
