import {
  type Position,
  type PositionCombine,
  type Positions,
  positionKey,
} from '@/ctp-trading/records/position';
import { sameFields } from '@/ctp-trading/records/same-fields';
import type { GatewayData } from '@/gateway-protocol/message';
import { isAmount, readIsLast, readNumberIfGiven, readText } from '@/gateway-protocol/read-values';
import { mapAccount } from '../mapping/map-account';
import { mapPosition, mapPositionCombine } from '../mapping/map-positions';
import { type AdapterContext, readRow } from './adapter-context';
import type { FollowUpQueries } from './follow-up-queries';
import { IncompleteAnswers } from './incomplete-answers';
import type { ReconciliationHold } from './reconciliation-hold';

/** The account and the positions. Positions always come as a whole: the last row commits them all. */
export class AccountMessages {
  readonly #context: AdapterContext;
  readonly #followUps: FollowUpQueries;
  readonly #answers: ReconciliationHold;
  readonly #getSessionGeneration: () => number;
  readonly #incompleteAnswers: IncompleteAnswers;
  #pendingPositionsSnapshot = new Map<string, Position>();
  /** The rows that it is made of. */
  readonly #countedRows = new Set<string>();
  readonly #unreadableInstruments = new Set<string>();
  #pendingPositionCombines: PositionCombine[] = [];

  constructor(
    context: AdapterContext,
    followUps: FollowUpQueries,
    answers: ReconciliationHold,
    getSessionGeneration: () => number,
  ) {
    this.#context = context;
    this.#followUps = followUps;
    this.#answers = answers;
    this.#getSessionGeneration = getSessionGeneration;
    this.#incompleteAnswers = new IncompleteAnswers(context.queries);
  }

  handleAccount(data: GatewayData): void {
    if (!readIsLast(data)) return;
    const { emitter, queries } = this.#context;
    queries.onQueryDone('query.account');
    const account = mapAccount(data);
    // A front that is still starting ends its answer with an empty row: what was known is old, but not nothing.
    const isWhole = account.accountId !== '' && isAmount(data.balance) && isAmount(data.available);
    if (isWhole) emitter.emit('accountQueried', { account });
    else queries.noteIncomplete('query.account');
  }

  handlePositionDetail(data: GatewayData): void {
    if (readIsLast(data)) this.#context.queries.onQueryDone('query.positions_detail');
  }

  handlePositionCombine(data: GatewayData): void {
    const generation = readNumberIfGiven(data.session_generation);
    const activeGeneration = this.#getSessionGeneration();
    if (generation !== undefined && activeGeneration > 0 && generation !== activeGeneration) {
      this.#pendingPositionCombines = [];
      return;
    }
    const row = mapPositionCombine(data);
    if (row) this.#pendingPositionCombines.push(row);
    if (!readIsLast(data)) return;
    const rows = addUpCombines(this.#pendingPositionCombines);
    this.#pendingPositionCombines = [];
    this.#context.emitter.emit('positionCombinesCommitted', { rows });
  }

  handlePosition(data: GatewayData): void {
    const { emitter } = this.#context;
    const row = readRow(
      this.#context,
      () => mapPosition(data),
      () => {
        this.#unreadableInstruments.add(readText(data.instrument_id));
        this.#incompleteAnswers.noteUnreadable('query.positions');
      },
    );
    if (row) this.#addPosition(row);
    if (!readIsLast(data)) return;

    const positions = this.#completeSnapshot();
    const isNews = !holdSameLots(this.#context.store.getState().positions, positions);
    this.dropPositions();
    emitter.emit('positionsSnapshotCommitted', { positions });
    this.#finishSnapshot(data, isNews);
    this.#incompleteAnswers.end('query.positions');
  }

  #finishSnapshot(data: GatewayData, isNews: boolean): void {
    const { queries, logger, login } = this.#context;
    if (this.#answers.holdBack('query.positions')) return;
    if (queries.isWaitingFor('query.positions')) {
      queries.onQueryDone('query.positions');
      if (!this.#followUps.continueAfterPositionQuery()) {
        this.#followUps.queryAccountAfterSnapshot('position_update');
      }
      return;
    }
    logger.info('收到后端主动持仓快照', {
      current: queries.getStatus().current,
      queryGeneration: data.query_generation,
    });
    if (login.isInitializing) return;
    // It may be the late answer to an earlier query, and older than what was known. One that only comes twice is not.
    if (isNews) this.#followUps.queryPositionsSoon();
    this.#followUps.queryAccountAfterSnapshot('backend_position_snapshot');
  }

  dropPositions(): void {
    this.#pendingPositionsSnapshot = new Map();
    this.#countedRows.clear();
    this.#unreadableInstruments.clear();
  }

  reset(): void {
    this.dropPositions();
    this.#pendingPositionCombines = [];
  }

  /** An instrument with a row that cannot be read keeps what was known of it: it is held all the same. */
  #completeSnapshot(): Record<string, Position> {
    const stored = Object.entries(this.#context.store.getState().positions);
    const kept = stored.filter(([, { instrumentId }]) => this.#unreadableInstruments.has(instrumentId));
    const counted = [...this.#pendingPositionsSnapshot].map(([key, position]) => [
      key,
      withEarlierLots(position),
    ]);
    return Object.fromEntries([...counted, ...kept]);
  }

  #addPosition(row: Position): void {
    // The parts of a position differ. The same row once more is a repetition, and would double what is held.
    const text = JSON.stringify(row);
    if (this.#countedRows.has(text)) return;
    this.#countedRows.add(text);
    const key = positionKey(row.instrumentId, row.posDirection, row.hedgeFlag);
    const known = this.#pendingPositionsSnapshot.get(key);
    this.#pendingPositionsSnapshot.set(key, known ? addUp(known, row) : row);
  }
}

const SUMMED_FIELDS = [
  'position',
  'todayPosition',
  'ydPosition',
  'longFrozen',
  'shortFrozen',
  'useMargin',
  'positionProfit',
  'positionCost',
  'openCost',
  'openVolume',
] as const satisfies readonly (keyof Position)[];

const hasSameLots = sameFields<Position>(['position', 'todayPosition', 'longFrozen', 'shortFrozen']);

function holdSameLots(known: Positions, told: Positions): boolean {
  const keys = Object.keys(told);
  return (
    keys.length === Object.keys(known).length &&
    keys.every((key) => known[key] !== undefined && hasSameLots(known[key], told[key]!))
  );
}

/** Counters go on telling what was held in the morning, also of lots that have been closed since. */
function withEarlierLots(position: Position): Position {
  const held = position.position - position.todayPosition;
  return { ...position, ydPosition: Math.max(0, Math.min(position.ydPosition, held)) };
}

/** Combinations come in a row for each opening; equal ones are two openings. */
function addUpCombines(rows: readonly PositionCombine[]): PositionCombine[] {
  const sums = new Map<string, PositionCombine>();
  for (const row of rows) {
    const { combInstrumentId, direction, hedgeFlag, exchangeId } = row;
    const key = [combInstrumentId, direction, hedgeFlag, exchangeId].join('|');
    const known = sums.get(key);
    sums.set(key, known ? addUpCombine(known, row) : row);
  }
  return [...sums.values()];
}

function addUpCombine(known: PositionCombine, row: PositionCombine): PositionCombine {
  const position = known.position + row.position;
  const average = (one: number | null, other: number | null) =>
    one === null || other === null || position === 0
      ? null
      : (one * known.position + other * row.position) / position;
  return {
    ...known,
    position,
    useMargin: known.useMargin + row.useMargin,
    openPrice: average(known.openPrice, row.openPrice),
    positionPrice: average(known.positionPrice, row.positionPrice),
  };
}

/** The exchanges that tell today's positions from yesterday's report them in two rows. */
function addUp(known: Position, row: Position): Position {
  const sums = SUMMED_FIELDS.map((field) => [field, known[field] + row[field]]);
  const exchangeId = row.exchangeId || known.exchangeId;
  return { ...row, exchangeId, ...Object.fromEntries(sums) };
}
