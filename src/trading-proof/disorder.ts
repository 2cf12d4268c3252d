import type { GatewayMessage } from '@/gateway-protocol/message';
import type { RandomStream } from '@/local-market/market/random-stream';
import type { GatewaySocket } from '@/main/trading/connection/gateway-socket';

type Deliver = (text: string) => void;

/** News of these kinds are reported again, late, or in another order. */
const NEWS: readonly string[] = ['order.update', 'trade.update'];
/** Answers to queries that come twice. */
const ANSWERS: readonly string[] = ['account.update', 'position.update', 'order.update', 'trade.update'];
const DELAYS_MS = [0, 20, 300, 2500] as const;

/** Lets the messages of a gateway arrive as those of a bad day do: late, twice, or before what led to them. */
export class Disorder {
  readonly #random: RandomStream;
  /** The rows of the answers that are under way. */
  readonly #answers = new Map<string, string[]>();

  constructor(random: RandomStream) {
    this.#random = random;
  }

  disturb(socket: GatewaySocket): GatewaySocket {
    let listener: GatewaySocket['onmessage'] = null;
    const deliver: Deliver = (data) => listener?.({ data });
    Object.defineProperty(socket, 'onmessage', {
      get: () => listener && (({ data }: { readonly data: string }) => this.#pass(data, deliver)),
      set: (wanted: GatewaySocket['onmessage']) => {
        listener = wanted;
      },
    });
    return socket;
  }

  #pass(text: string, deliver: Deliver): void {
    const { type, data } = JSON.parse(text) as GatewayMessage;
    if (data?.is_query_response || ['account.update', 'position.update'].includes(type)) {
      deliver(text);
      this.#repeatAnswer(type, text, data?.is_last === true, deliver);
      return;
    }
    if (!NEWS.includes(type)) {
      deliver(text);
      return;
    }
    if (type === 'order.update' && data?.order_sys_id && this.#chance(0.1)) {
      // As the counter reports it before the exchange has taken it, sometimes with its number.
      const isNumbered = Number(data.order_sys_id) % 2 === 1;
      const early = {
        ...data,
        order_sys_id: isNumbered ? data.order_sys_id : '',
        order_status: 'UNKNOWN',
        order_terminal: false,
        status_msg: '',
        volume_traded: 0,
      };
      setTimeout(deliver, this.#delay(), JSON.stringify({ type, data: early }));
    }
    if (this.#chance(0.15)) setTimeout(deliver, this.#delay(), text);
    else deliver(text);
    if (this.#chance(0.1)) setTimeout(deliver, this.#delay(), text);
  }

  #repeatAnswer(type: string, text: string, isLast: boolean, deliver: Deliver): void {
    if (!ANSWERS.includes(type)) return;
    const rows = [...(this.#answers.get(type) ?? []), text];
    this.#answers.set(type, isLast ? [] : rows);
    if (!isLast || !this.#chance(0.2)) return;
    const repeat = () => {
      for (const row of rows) deliver(row);
    };
    setTimeout(repeat, this.#delay());
  }

  #chance(share: number): boolean {
    return this.#random.uniform() < share;
  }

  #delay(): number {
    return DELAYS_MS[Math.floor(this.#random.uniform() * DELAYS_MS.length)]!;
  }
}
