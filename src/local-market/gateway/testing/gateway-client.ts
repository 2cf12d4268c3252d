/*
 * Drives a gateway over a real WebSocket in tests. Every incoming message is kept in one list and
 * wakes whoever waits; request, hears and query all go through #find, which searches that list and
 * sleeps until the next message if nothing fits. Messages are never removed, so an answer may be
 * awaited after it has come, and an old message can satisfy a later hears.
 */
import { once } from 'node:events';
import { WebSocket } from 'ws';
import type { GatewayData, GatewayMessage } from '@/gateway-protocol/message';
import type {
  GatewayIncomingType,
  GatewayPushType,
  GatewayRequestType,
} from '@/gateway-protocol/message-types';
import { DEMO_TRADING_LOGIN, type TradingLogin } from '../demo-login';
import type { Gateway } from '../gateway';

type Matches = (data: GatewayData) => unknown;

/** A terminal as the gateway sees one, with everything it has heard. */
export class GatewayClient {
  readonly messages: Required<GatewayMessage>[] = [];
  readonly #socket: WebSocket;
  #listeners: (() => void)[] = [];
  #requests = 0;

  private constructor(socket: WebSocket) {
    this.#socket = socket;
    const wake = () => {
      // The list is emptied before the calls: a listener is good for one waking, and whoever still
      // waits registers again through #next.
      const listeners = this.#listeners;
      this.#listeners = [];
      for (const listener of listeners) listener();
    };
    socket.on('message', (bytes) => {
      this.messages.push(JSON.parse(bytes.toString()));
      wake();
    });
    // Closing wakes the waiting too; otherwise #find and closes would hang on a link that brings
    // no more messages.
    socket.on('close', wake);
  }

  static async connect({ port, token }: Pick<Gateway, 'port' | 'token'>): Promise<GatewayClient> {
    const client = new GatewayClient(new WebSocket(`ws://127.0.0.1:${port}?token=${token}`));
    // Rejects if the socket reports an error before it opens, so a refused connection fails here.
    await once(client.#socket, 'open');
    return client;
  }

  /** Ready to trade, with the statement confirmed if there is one. */
  static async login(gateway: Gateway, login: TradingLogin = DEMO_TRADING_LOGIN): Promise<GatewayClient> {
    const client = await GatewayClient.connect(gateway);
    const { userId, password } = login;
    await client.request('user.login', { site_id: 'huacheng_sim', user_id: userId, password });
    // Preparation stops at one of two points: complete, or waiting for the user to confirm the
    // statement, when the status is still RUNNING.
    const { bootstrap_status } = await client.hears(
      'connection.status',
      (status) =>
        status.bootstrap_status === 'COMPLETE' || status.bootstrap_phase === 'settlement_awaiting_user',
    );
    if (bootstrap_status !== 'COMPLETE') await client.request('settlement.confirm');
    // Comes on both paths, and is found even if it arrived before this line.
    await client.hears('bootstrap.complete');
    return client;
  }

  get isOpen(): boolean {
    return this.#socket.readyState === WebSocket.OPEN;
  }

  /** The id that answers will carry. */
  send(type: GatewayRequestType, data: GatewayData = {}): string {
    this.#requests += 1;
    const req_id = `test-${this.#requests}`;
    this.#socket.send(JSON.stringify({ type, req_id, data }));
    return req_id;
  }

  /** Yields the acknowledgement. */
  async request(type: GatewayRequestType, data: GatewayData = {}): Promise<GatewayData> {
    const reqId = this.send(type, data);
    // The id tells apart the acknowledgements of several requests of the same type.
    return (await this.#find((message) => message.type === `${type}.ack` && message.req_id === reqId)).data;
  }

  /** The first message of a type that fits, whether it has come already or not. */
  async hears(type: GatewayIncomingType, matches: Matches = () => true): Promise<GatewayData> {
    return (await this.#find((message) => message.type === type && matches(message.data))).data;
  }

  /** All rows that answer a query. */
  async query(type: GatewayRequestType, rowType: GatewayPushType): Promise<GatewayData[]> {
    const reqId = this.send(type);
    const isRow = (message: GatewayMessage) => message.type === rowType && message.req_id === reqId;
    // Waits for the row marked is_last and then collects all rows with this id. If no such row
    // comes, the wait ends with an error once the link closes.
    await this.#find((message) => isRow(message) && message.data.is_last);
    return this.messages.filter(isRow).map(({ data }) => data);
  }

  async closes(): Promise<void> {
    while (this.#socket.readyState !== WebSocket.CLOSED) await this.#next();
  }

  close(): void {
    // Cuts the link without a closing handshake.
    this.#socket.terminate();
  }

  async #find(matches: (message: Required<GatewayMessage>) => unknown): Promise<Required<GatewayMessage>> {
    for (;;) {
      // Searches before asking whether the link is open, so messages heard before a close can
      // still be found. No await lies between the search and #next, so no message slips through
      // unseen.
      const found = this.messages.find(matches);
      if (found) return found;
      if (!this.isOpen) throw new Error('The link is closed');
      await this.#next();
    }
  }

  #next(): Promise<void> {
    return new Promise((resolve) => this.#listeners.push(resolve));
  }
}
