import type { PlaceOrderInput } from '@/ctp-trading/requests/place-order';
import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import { hasSplitClose } from '@/ctp-trading/vocabulary/split-close';

export interface OrderOption<Value extends string = string> {
  readonly value: Value;
  readonly label: string;
  /** For a box without room for the whole label. */
  readonly short?: string;
}

export type OpenCloseMode = NonNullable<PlaceOrderInput['openCloseMode']>;

const OPEN = { value: 'OPEN', label: '开仓' } as const;
const CLOSE = { value: 'CLOSE', label: '平仓' } as const;
const CLOSE_TODAY = { value: 'CLOSETODAY', label: '平今' } as const;
const CLOSE_YESTERDAY = { value: 'CLOSEYESTERDAY', label: '平昨' } as const;

/** All of them, to name an offset by. */
export const OFFSET_OPTIONS: readonly OrderOption<Offset>[] = [OPEN, CLOSE, CLOSE_TODAY, CLOSE_YESTERDAY];

export const getOffsetOptions = (exchangeId?: string): readonly OrderOption<Offset>[] =>
  hasSplitClose(exchangeId) ? [OPEN, CLOSE_TODAY, CLOSE_YESTERDAY] : [OPEN, CLOSE];

/** With the choices that leave opening or closing to the gateway. */
export const getOpenCloseOptions = (exchangeId?: string): readonly OrderOption<Offset | OpenCloseMode>[] => [
  ...getOffsetOptions(exchangeId),
  ...(hasSplitClose(exchangeId)
    ? ([
        { value: 'AUTO_TODAY_FIRST', label: '自动（平今优先）', short: '自动·今' },
        { value: 'AUTO_YESTERDAY_FIRST', label: '自动（平昨优先）', short: '自动·昨' },
      ] as const)
    : ([{ value: 'AUTO_TODAY_FIRST', label: '自动（平仓优先）', short: '自动' }] as const)),
];

export const isAutoOffset = (value: string | undefined): value is OpenCloseMode =>
  value === 'AUTO_TODAY_FIRST' || value === 'AUTO_YESTERDAY_FIRST';

export const HEDGE_FLAG_OPTIONS = [
  { value: 'SPECULATION', label: '投机' },
  { value: 'HEDGE', label: '套保' },
  { value: 'ARBITRAGE', label: '套利' },
] as const satisfies readonly OrderOption[];

export const TIME_IN_FORCE_OPTIONS = [
  { value: 'GFD', label: '当日有效(GFD)' },
  { value: 'FAK', label: '立即成交剩余撤销(FAK)' },
  { value: 'FOK', label: '全部成交否则撤销(FOK)' },
] as const satisfies readonly OrderOption[];

const PRICE_TYPE_LABELS: ReadonlyMap<string | undefined, string> = new Map([
  ['LIMIT', '限价'],
  ['MARKET', '市价'],
  ['BEST', '最优价'],
]);

export const formatPriceType = (priceType: string | undefined): string =>
  PRICE_TYPE_LABELS.get(priceType) ?? '-';

/** The option's label; a code that has none stands as it is. */
export const labelOf = (options: readonly OrderOption[], value: string | undefined): string =>
  options.find((option) => option.value === value)?.label ?? (value || '-');
