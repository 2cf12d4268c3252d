import type { PriceMode, TimeInForce } from '@/ctp-trading/records/conditional-order';
import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import type { WidgetConfig } from '../../../ground/desk/tabs/workspace-tab';
import { isCombination } from '../prices/quoted-price';
import { getOpenCloseOptions, isOpenCloseMode, type OpenCloseMode } from '../ticket/order-options';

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

/** An exchange closes in its own ways, and the gateway chooses none for a combination: what does not fit opens. */
export function fitOffset(
  offset: LadderConfig['offset'],
  exchangeId: string,
  productClass: string,
): LadderConfig['offset'] {
  if (isCombination(productClass) && isOpenCloseMode(offset)) return 'OPEN';
  if (!exchangeId || getOpenCloseOptions(exchangeId).some(({ value }) => value === offset)) return offset;
  return 'OPEN';
}
