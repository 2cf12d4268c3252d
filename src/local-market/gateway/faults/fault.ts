import { z } from 'zod';

/** How often it happens before all is well again. */
const times = z.int().positive().default(1);
/** The request, as "order.new", that it happens to. */
const on = z.string();
const ms = z.int().positive();

/**
 * Everything by which the gateway can be made to misbehave as brokers' fronts do. While it runs, "npm run market"
 * takes them by name: npm run market -- drop-ack on=order.new times=2. From its start, they stand as JSON in the
 * variable QUORVANE_TARVIK_GATEWAY_FAULTS: [{"kind": "drop-ack", "on": "order.new", "times": 2}]
 */
export const faultSchema = z.discriminatedUnion('kind', [
  // Acknowledgements
  z.object({
    kind: z.literal('refuse'),
    on,
    times,
    code: z.string().default('-1'),
    message: z.string().default('CTP:系统忙'),
  }),
  z.object({ kind: z.literal('flow-control'), on, times }),
  z.object({ kind: z.literal('delay-ack'), on, times, ms }),
  z.object({ kind: z.literal('drop-ack'), on, times }),
  z.object({ kind: z.literal('repeat-ack'), on, times }),
  /** It never arrives, and nothing comes of it. */
  z.object({ kind: z.literal('lose-request'), on, times }),
  /** It is carried out, but neither the acknowledgement nor any row of the answer comes. */
  z.object({ kind: z.literal('lose-answer'), on, times }),
  /** The rows of the answer come late, and say how things were before. */
  z.object({ kind: z.literal('delay-answer'), on, times, ms }),
  /** Breaks the link after the first row of the answer. */
  z.object({ kind: z.literal('cut-link'), on, times }),
  /** The trading front goes away after the first row of the answer, for this long. */
  z.object({ kind: z.literal('break-answer'), on, times, ms }),
  /** A row of this type, as "account.update", comes with nothing in it. */
  z.object({ kind: z.literal('empty-row'), on, times }),
  /** Puts a code that nobody knows into a row of this type, as "position.update". */
  z.object({ kind: z.literal('unreadable-code'), on, times }),
  /** Leaves a field out of a row of this type, as "exchange_id" out of "position.update". */
  z.object({ kind: z.literal('omit-field'), on, times, field: z.string() }),
  /** The next login is refused until the password has been changed. */
  z.object({ kind: z.literal('demand-password'), times }),
  // The exchange
  z.object({ kind: z.literal('reject-order'), times, message: z.string().default('交易所拒绝了报单') }),
  z.object({ kind: z.literal('reject-cancel'), times, message: z.string().default('交易所拒绝了撤单') }),
  /** The next order gets no more than this at once, and then "rest" lots whenever the market moves; none when absent. */
  z.object({
    kind: z.literal('partial-fill'),
    times,
    volume: z.int().positive(),
    rest: z.int().min(0).optional(),
  }),
  /** The trading front goes away for this long while the order of a stop is on its way; nobody knows what became of it. */
  z.object({ kind: z.literal('break-stop'), times, ms }),
  /** What becomes of an exercise order after the close, in CTP's word. */
  z.object({ kind: z.literal('exercise-failure'), times, result: z.string().default('NO_DEPOSIT') }),
  z.object({ kind: z.literal('refuse-transfer'), times, message: z.string().default('银行系统维护中') }),
  /** The money moves, but nobody hears of it. */
  z.object({ kind: z.literal('bank-silence'), times }),
  // The fronts, at once
  /** Link and session are gone; the gateway itself lives on. */
  z.object({ kind: z.literal('restart-front') }),
  /** The gateway logs in again by itself; with a refusal, as "CTP:还没有初始化", it leaves that to the terminal. */
  z.object({ kind: z.literal('lose-trader'), ms, refusal: z.string().optional() }),
  z.object({ kind: z.literal('lose-market'), ms }),
  z.object({ kind: z.literal('expire-session') }),
  /** The gateway stands still like a stopped process, then does all that has piled up. */
  z.object({ kind: z.literal('hang'), ms }),
  /** No quotes come, though both fronts are said to be up. */
  z.object({ kind: z.literal('mute-quotes'), ms }),
]);

export type Fault = z.infer<typeof faultSchema>;

type FrontFaultKind =
  'restart-front' | 'lose-trader' | 'lose-market' | 'expire-session' | 'hang' | 'mute-quotes';
export type FrontFault = Extract<Fault, { kind: FrontFaultKind }>;
export type PlannedFault = Exclude<Fault, FrontFault>;

export const isFrontFault = (fault: Fault): fault is FrontFault => !('times' in fault);

export const readFaults = (value: unknown): Fault[] => z.array(faultSchema).parse(value);
