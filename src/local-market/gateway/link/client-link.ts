import type { WebSocket } from 'ws';
import type { GatewayData, GatewayMessage } from '@/gateway-protocol/message';
import type { GatewayPushType, GatewayRequestType } from '@/gateway-protocol/message-types';
import { readRecord } from '@/gateway-protocol/read-values';
import { isRecord } from '@/shared-core/records';
import type { FaultPlan } from '../faults/fault-plan';
import type { Handlers, Reply } from '../messages/reply';

/** Fields whose values come from fixed lists of codes. */
const CODE_FIELDS = ['direction', 'pos_direction', 'offset'];

/** CTP's code for a client that asks too often. */
const FLOW_CONTROL = '-3';

/** Speaks with the one terminal: an acknowledgement for every request, before anything that follows from it. */
export class ClientLink {
  readonly #faults: FaultPlan;
  #handlers: Partial<Handlers<GatewayRequestType>> = {};
  #socket: WebSocket | undefined;
  /** What has come of a request that is not acknowledged yet. */
  #held: (() => void)[] | undefined;

  /** What a gateway that hangs would have said. */
  #unsaid: string[] | undefined;

  readonly #breakFront: (ms: number) => void;

  constructor(faults: FaultPlan, breakFront: (ms: number) => void) {
    this.#faults = faults;
    this.#breakFront = breakFront;
  }

  answerWith(handlers: Handlers<GatewayRequestType>): void {
    this.#handlers = handlers;
  }

  open(socket: WebSocket): void {
    this.#socket = socket;
    if (this.#unsaid) {
      // What was meant for the old link is lost with it.
      this.#unsaid = [];
      socket.pause();
    }
    socket.on('message', (bytes) => this.#answer(bytes.toString()));
    socket.once('close', () => {
      if (this.#socket === socket) this.#socket = undefined;
    });
  }

  /** Without a word, as a link breaks. */
  cut(): void {
    this.#socket?.terminate();
    this.#socket = undefined;
  }

  /** Neither requests nor pings are read, and nothing is sent. */
  hang(ms: number): void {
    const socket = this.#socket;
    if (!socket || this.#unsaid) return;
    this.#unsaid = [];
    socket.pause();
    setTimeout(() => {
      for (const text of this.#unsaid ?? []) this.#socket?.send(text);
      this.#unsaid = undefined;
      this.#socket?.resume();
    }, ms);
  }

  readonly push = (type: GatewayPushType, data: GatewayData, reqId = ''): void => {
    const isUnreadable = this.#faults.take('unreadable-code', type) !== undefined;
    const omitted = this.#faults.take('omit-field', type)?.field;
    const isEmpty = this.#faults.take('empty-row', type) !== undefined;
    const row = {
      ...(isUnreadable ? withUnknownCodes(data) : isEmpty ? { is_last: data.is_last } : data),
      ...(omitted && { [omitted]: undefined }),
    };
    if (this.#held) this.#held.push(() => this.#send(type, row, reqId));
    else this.#send(type, row, reqId);
  };

  #answer(text: string): void {
    const request = readRequest(text);
    if (!request) return;
    const { type, req_id: reqId = '' } = request;
    const data = readRecord(request.data);
    if (this.#faults.take('lose-request', type)) return;
    const reply = this.#createReply(type, reqId);
    const handler = Object.hasOwn(this.#handlers, type)
      ? this.#handlers[type as GatewayRequestType]
      : undefined;
    const refusal = this.#faults.take('refuse', type);
    if (!handler) reply.refuse({ code: 'UNKNOWN_REQUEST', message: `${type} is not known here` });
    else if (refusal) reply.refuse(refusal);
    else if (this.#faults.take('flow-control', type)) {
      reply.refuse({ code: FLOW_CONTROL, message: 'CTP:每秒发送请求数超过许可数' });
    } else {
      this.#held = [];
      const run = async () => handler(data, reply);
      run().catch((error: unknown) => {
        console.error(`${type} failed`, error);
        reply.refuse({ code: 'GATEWAY_ERROR', message: '网关内部错误' });
      });
      this.#release();
    }
  }

  #createReply(type: string, reqId: string): Reply {
    const faults = this.#faults;
    const isLost = faults.take('lose-answer', type) !== undefined;
    const lateMs = faults.take('delay-answer', type)?.ms;
    let isBroken = false;
    const acknowledge = (data: GatewayData) => {
      const send = () => isLost || this.#send(`${type}.ack`, data, reqId);
      const fault = faults.take(['delay-ack', 'drop-ack', 'repeat-ack'], type);
      if (fault?.kind === 'delay-ack') setTimeout(send, fault.ms);
      else if (fault?.kind !== 'drop-ack') send();
      if (fault?.kind === 'repeat-ack') send();
      this.#release();
    };
    return {
      ack: (data = {}) => acknowledge({ success: true, ...data }),
      refuse: ({ code, message }, data = {}) =>
        acknowledge({ success: false, error: { code, message }, ...data }),
      push: (pushType, data) => {
        if (isLost || isBroken) return;
        if (lateMs) setTimeout(() => this.push(pushType, data, reqId), lateMs);
        else this.push(pushType, data, reqId);
        if (faults.take('cut-link', type)) this.cut();
        const awayMs = faults.take('break-answer', type)?.ms;
        if (awayMs === undefined) return;
        isBroken = true;
        this.#breakFront(awayMs);
      },
    };
  }

  #release(): void {
    const held = this.#held;
    this.#held = undefined;
    for (const send of held ?? []) send();
  }

  #send(type: string, data: GatewayData, reqId: string): void {
    const text = JSON.stringify({ type, req_id: reqId, data });
    if (this.#unsaid) this.#unsaid.push(text);
    else this.#socket?.send(text);
  }
}

function withUnknownCodes(data: GatewayData): GatewayData {
  const codes = CODE_FIELDS.filter((field) => field in data).map((field) => [field, '?']);
  return { ...data, ...Object.fromEntries(codes) };
}

function readRequest(text: string): GatewayMessage | undefined {
  try {
    const message: unknown = JSON.parse(text);
    if (isRecord(message) && typeof message.type === 'string') return message as unknown as GatewayMessage;
  } catch {
    // Told below.
  }
  console.error('A message could not be read');
  return undefined;
}
