import { type ExecOrder, isPendingExecOrder } from '@/ctp-trading/records/exec-order';
import type { Position } from '@/ctp-trading/records/position';
import { DEFAULT_HEDGE_FLAG } from '@/ctp-trading/records/position';
import type { PlaceExecOrderInput } from '@/ctp-trading/requests/exec-order';
import type { Offset } from '@/ctp-trading/vocabulary/offsets';
import { normalizeCode } from '@/ctp-trading/vocabulary/parse';
import { hasSplitClose } from '@/ctp-trading/vocabulary/split-close';
import type { OrderOption } from '../../../shared/order-tickets/ticket/order-options';

export type ExercisePosition = Pick<
  Position,
  'instrumentId' | 'exchangeId' | 'position' | 'todayPosition' | 'ydPosition' | 'hedgeFlag' | 'posDirection'
>;

type Held = Pick<ExercisePosition, 'instrumentId' | 'posDirection' | 'hedgeFlag'>;

/** The declarations that still wait for their day: their lots can be declared no second time. */
const findDeclarations = (position: Held, execOrders: readonly ExecOrder[]): readonly ExecOrder[] =>
  execOrders.filter(
    (order) =>
      isPendingExecOrder(order) &&
      order.instrumentId === position.instrumentId &&
      order.posiDirection === position.posDirection &&
      (order.hedgeFlag || DEFAULT_HEDGE_FLAG) === (position.hedgeFlag || DEFAULT_HEDGE_FLAG),
  );

const sumVolumes = (orders: readonly ExecOrder[]) => orders.reduce((sum, { volume }) => sum + volume, 0);

export const countDeclaredLots = (position: Held, execOrders: readonly ExecOrder[]): number =>
  sumVolumes(findDeclarations(position, execOrders));

/** What is left of a position to be declared. */
export function withoutDeclaredLots(
  position: ExercisePosition,
  execOrders: readonly ExecOrder[],
): ExercisePosition {
  const declared = findDeclarations(position, execOrders);
  const today = sumVolumes(declared.filter(({ offset }) => offset === 'CLOSETODAY'));
  const all = sumVolumes(declared);
  return {
    ...position,
    position: Math.max(0, position.position - all),
    todayPosition: Math.max(0, position.todayPosition - today),
    ydPosition: Math.max(0, position.ydPosition - (all - today)),
  };
}

export type ExerciseAction = PlaceExecOrderInput['actionType'];

/** What the user has chosen. */
export interface ExerciseForm {
  readonly offset: Offset;
  readonly volume: number;
  readonly actionType: ExerciseAction;
  /** What the exercise opens is closed against the opposite position right away. */
  readonly isSelfHedged: boolean;
}

export const EXECUTION_TYPE_OPTIONS = [
  { value: 'EXEC', label: '行权' },
  { value: 'ABANDON', label: '弃权' },
] as const satisfies readonly OrderOption<ExerciseAction>[];

export const AUTO_CLOSE_SUPPORTED_EXCHANGES: ReadonlySet<string> = new Set(['SHFE', 'INE', 'GFEX']);

export const supportsAutoClose = ({ exchangeId }: Pick<ExercisePosition, 'exchangeId'>): boolean =>
  AUTO_CLOSE_SUPPORTED_EXCHANGES.has(normalizeCode(exchangeId));

export interface ExerciseOffset extends OrderOption<Offset> {
  /** The lots that can be declared. */
  readonly volume: number;
}

/** The lots by the offset that names them; none where the position has run out. */
export function getExerciseOffsetOptions(position: ExercisePosition): readonly ExerciseOffset[] {
  const { exchangeId, position: volume, todayPosition, ydPosition } = position;
  if (!hasSplitClose(exchangeId)) return [{ value: 'CLOSE', label: '平仓', volume }];
  const options: ExerciseOffset[] = [
    { value: 'CLOSEYESTERDAY', label: '平昨', volume: ydPosition },
    { value: 'CLOSETODAY', label: '平今', volume: todayPosition },
  ];
  return options.filter((option) => option.volume > 0);
}

export const findExerciseOffset = (position: ExercisePosition, offset: Offset): ExerciseOffset | undefined =>
  getExerciseOffsetOptions(position).find(({ value }) => value === offset);

/** Begins with the lots that a close order would take first: those of today. */
export function createExerciseForm(position: ExercisePosition): ExerciseForm {
  const options = getExerciseOffsetOptions(position);
  const option = options.find(({ value }) => value === 'CLOSETODAY') ?? options[0];
  return {
    offset: option?.value ?? 'CLOSE',
    volume: Math.max(1, option?.volume ?? 1),
    actionType: 'EXEC',
    isSelfHedged: false,
  };
}

export function chooseExerciseOffset(
  form: ExerciseForm,
  position: ExercisePosition,
  offset: Offset,
): ExerciseForm {
  return { ...form, offset, volume: Math.max(1, findExerciseOffset(position, offset)?.volume ?? 1) };
}

export const chooseExerciseAction = (form: ExerciseForm, actionType: ExerciseAction): ExerciseForm => ({
  ...form,
  actionType,
  isSelfHedged: actionType === 'EXEC' && form.isSelfHedged,
});

/** What is sent; undefined while the form asks for something that the position does not have. */
export function toExecOrderInput(
  { offset, volume, actionType, isSelfHedged }: ExerciseForm,
  position: ExercisePosition,
): PlaceExecOrderInput | undefined {
  const available = findExerciseOffset(position, offset)?.volume ?? 0;
  if (!Number.isInteger(volume) || volume < 1 || volume > available) return undefined;
  const { instrumentId, exchangeId, hedgeFlag, posDirection } = position;
  const closes = isSelfHedged && actionType === 'EXEC' && supportsAutoClose(position);
  return {
    instrumentId,
    exchangeId,
    volume,
    offset,
    actionType,
    hedgeFlag: hedgeFlag || DEFAULT_HEDGE_FLAG,
    posiDirection: posDirection,
    reservePositionFlag: 'RESERVE',
    closeFlag: closes ? 'AUTO_CLOSE' : 'NOT_TO_CLOSE',
  };
}
