import type { PriceMode, TimeInForce } from '@/ctp-trading/records/conditional-order';
import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import type { WidgetConfig } from '../../ground/desk/tabs/workspace-tab';
import { isCombination } from '../../shared/order-tickets/prices/quoted-price';
import {
  getOffsetOptions,
  getOpenCloseOptions,
  type OpenCloseMode,
} from '../../shared/order-tickets/ticket/order-options';

type HedgeFlag = 'SPECULATION' | 'HEDGE' | 'ARBITRAGE';

/** What the ladder's orders are like, as the layout keeps it. */
export interface LadderConfig {
  readonly selectedInstrumentId: string;
  readonly volume: number;
  readonly priceMode: PriceMode;
  readonly offset: Offset | OpenCloseMode;
  readonly hedgeFlag: HedgeFlag;
  readonly timeInForce: TimeInForce;
  /** Orders go out with the click. Nothing on the screen sets it. */
  readonly skipOrderConfirm: boolean;
}

/** The same for the contract that is shown: without an offset the user has to choose one. */
export type LadderChoices = Omit<LadderConfig, 'offset'> & {
  readonly offset: LadderConfig['offset'] | undefined;
};

const OFFSETS = ['OPEN', 'CLOSE', 'CLOSETODAY', 'CLOSEYESTERDAY', 'AUTO_TODAY_FIRST', 'AUTO_YESTERDAY_FIRST'];

/** The first value is also the one for whatever else is stored. */
const oneOf = <Value extends string>(stored: unknown, values: readonly string[]): Value =>
  (values.find((value) => value === stored) ?? values[0]) as Value;

export function readLadderConfig(config: WidgetConfig): LadderConfig {
  const { selectedInstrumentId: id, volume } = config;
  return {
    selectedInstrumentId: typeof id === 'string' ? id.trim() : '',
    volume: typeof volume === 'number' && Number.isInteger(volume) && volume > 0 ? volume : 1,
    priceMode: oneOf(config.priceMode, ['opponent', 'mid', 'last', 'queue']),
    offset: oneOf(config.offset, OFFSETS),
    hedgeFlag: oneOf(config.hedgeFlag, ['SPECULATION', 'HEDGE', 'ARBITRAGE']),
    timeInForce: oneOf(config.timeInForce, ['GFD', 'FAK', 'FOK']),
    skipOrderConfirm: config.skipOrderConfirm === true,
  };
}

/** The config with the changes, or undefined when it says the same already. */
export function patchLadderConfig(
  config: WidgetConfig,
  patch: Partial<LadderConfig>,
): WidgetConfig | undefined {
  const isSame = Object.entries(patch).every(([key, value]) => config[key] === value);
  return isSame ? undefined : { ...config, ...patch };
}

/** The choices between opening and closing that there are for a contract. */
export const ladderOffsetOptions = (exchangeId: string, productClass: string) =>
  isCombination(productClass) ? getOffsetOptions(exchangeId) : getOpenCloseOptions(exchangeId);

/**
 * Not every exchange closes in the same ways, and the gateway chooses none for a combination. A choice to close never
 * opens: where it does not exist the user has to choose anew.
 */
export function fitOffset(
  offset: LadderConfig['offset'],
  exchangeId: string,
  productClass: string,
): LadderConfig['offset'] | undefined {
  const isOffered = ladderOffsetOptions(exchangeId, productClass).some(({ value }) => value === offset);
  return !exchangeId || isOffered ? offset : undefined;
}
