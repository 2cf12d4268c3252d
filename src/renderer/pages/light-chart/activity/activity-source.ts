import { Listeners } from '@/shared-core/listeners';
import type { OptionGreeksMessage } from '@/shared-core/quotes/live-merges';
import type { OptionChainModel } from '../../../shared/option-chain-parts/model/chain-model';
import { isUsablePrice } from '../../../shared/trading/quotes/usable-price';
import {
  createOptionChainActivityTracker,
  isPlausible,
  type OptionChainActivitySnapshot,
} from './activity-tracker';
import { parseOptionChainProviderTime } from './provider-time';
import { readOptionChainActivitySamples } from './read-samples';

/** Why there are speeds or none; the first that applies. */
const MESSAGES = {
  disabled: '连续采样未启用。',
  'source-error': '原生报价读取失败，已暂停速度计算。',
  paused: '连续采样已暂停，恢复后重新积累。',
  'invalid-time': '已收到推送，但提供方时间缺失或无效；未使用读取时间代替。',
  'no-fields': '已收到当前月份推送，但本次没有可用于当前合约的成交量或报价字段。',
  receiving: '已收到当前月份提供方样本；仅连续且新鲜的字段计算速度。',
  'snapshot-only': '静态报价已就绪；尚未收到当前月份连续推送，暂不能计算速度。',
  'empty-chain': '原生接口当前月份未返回有效期权报价，请检查挂牌月份。',
  'waiting-source': '正在读取当前月份期权链，尚未收到连续行情。',
} as const;
type InputState = keyof typeof MESSAGES;

interface OptionChainActivityInput {
  readonly state: InputState;
  readonly message: string;
  /** Options of the loaded chain that have a price. */
  readonly staticContracts: number;
  readonly matchedPackets: number;
  readonly acceptedSamples: number;
  readonly lastPacketReceivedAtMs?: number;
  readonly lastPacketProviderTimeMs?: number | null;
}

export type OptionChainActivity = OptionChainActivitySnapshot & { readonly input: OptionChainActivityInput };

interface Switches {
  readonly enabled: boolean;
  /** The chain could not be read. */
  readonly error: boolean;
  readonly paused: boolean;
}

interface Received {
  readonly matchedPackets: number;
  readonly acceptedSamples: number;
  readonly issue?: 'invalid-time' | 'no-fields';
  readonly lastPacketReceivedAtMs?: number;
  readonly lastPacketProviderTimeMs?: number | null;
}

const NOTHING: Received = { matchedPackets: 0, acceptedSamples: 0 };

/** The speeds of one chain, with a word on what they rest on. Messages of other chains must not get here. */
export function createOptionChainActivitySource(config: { tickSize: number | undefined }) {
  const tracker = createOptionChainActivityTracker(config);
  const listeners = new Listeners<void>();
  let switches: Switches = { enabled: true, error: false, paused: false };
  let reference = { staticContracts: 0, isLoaded: false };
  let received = NOTHING;

  const stateOf = (): InputState => {
    if (!switches.enabled) return 'disabled';
    if (switches.error) return 'source-error';
    if (switches.paused) return 'paused';
    if (received.issue) return received.issue;
    if (received.acceptedSamples > 0) return 'receiving';
    if (reference.staticContracts > 0) return 'snapshot-only';
    return reference.isLoaded ? 'empty-chain' : 'waiting-source';
  };
  const compute = (nowMs: number): OptionChainActivity => {
    const { issue: _issue, ...counts } = received;
    const state = stateOf();
    const { staticContracts } = reference;
    return {
      ...tracker.getSnapshot(nowMs),
      input: { state, message: MESSAGES[state], staticContracts, ...counts },
    };
  };
  let snapshot = compute(Date.now());
  const publish = (nowMs: number) => {
    snapshot = compute(nowMs);
    listeners.notify();
  };
  const reset = (nowMs = Date.now()) => {
    tracker.reset();
    received = NOTHING;
    publish(nowMs);
  };

  /** Speeds are never measured across a change. */
  const turn = (change: Partial<Switches>) => {
    const next = { ...switches, ...change };
    const isSame = (['enabled', 'error', 'paused'] as const).every((name) => next[name] === switches[name]);
    if (isSame) return;
    switches = next;
    reset();
  };

  return {
    getSnapshot: (): OptionChainActivity => snapshot,
    subscribe(listener: () => void): () => void {
      return listeners.add(listener);
    },
    reset,
    ingest(message: OptionGreeksMessage, model: OptionChainModel, receivedAtMs = Date.now()): void {
      if (!switches.enabled || switches.error || switches.paused) return;
      const providerTimeMs = parseOptionChainProviderTime(message.last_update);
      const samples = readOptionChainActivitySamples(message, model, receivedAtMs);
      const packet = {
        matchedPackets: received.matchedPackets + 1,
        lastPacketReceivedAtMs: receivedAtMs,
        lastPacketProviderTimeMs: providerTimeMs,
      };
      const isTimed = providerTimeMs !== null && isPlausible(providerTimeMs, receivedAtMs);
      if (samples === null || (samples.length > 0 && !isTimed)) {
        tracker.reset();
        received = { ...packet, acceptedSamples: 0, issue: 'invalid-time' };
      } else {
        const accepted = samples.filter((sample) => tracker.ingest(sample)).length;
        received = {
          ...packet,
          acceptedSamples: received.acceptedSamples + accepted,
          ...(samples.length === 0 && { issue: 'no-fields' }),
        };
      }
      publish(receivedAtMs);
    },
    /** The chain as it was loaded. */
    setReference(model: OptionChainModel | null, isLoaded: boolean): void {
      const quotes = model ? [...model.quotesByCode.values()] : [];
      const staticContracts = quotes.filter((quote) =>
        [quote.bid, quote.ask, quote.last].some((price) => isUsablePrice(price)),
      ).length;
      if (staticContracts === reference.staticContracts && isLoaded === reference.isLoaded) return;
      reference = { staticContracts, isLoaded };
      publish(Date.now());
    },
    setSourceState: (next: Pick<Switches, 'enabled' | 'error'>): void => turn(next),
    setPaused: (paused: boolean): void => turn({ paused }),
    /** Lets speeds grow old while nothing comes. */
    refresh(nowMs = Date.now()): void {
      if (!switches.paused && snapshot.rows.size > 0) publish(nowMs);
    },
  };
}
