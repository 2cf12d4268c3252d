/*
 * Runs the live broker for programs that connect with an API key. A topic is looked up first among
 * the market-wide maps defined here and then among the topics that terminals use, and messages are
 * sent as gzipped JSON. The key ring decides who may connect and reports when a key has ended,
 * which also ends its connections.
 */
import { gzipSync } from 'node:zlib';
import { STREAM_TOPIC_PREFIX } from '@/http/live/live-contract';
import { SECOND_MS } from '@/shared-core/clock';
import { type BrokerAudience, LiveBroker, TERMINALS } from '../live/live-broker';
import { inEnvelope, type Stream } from '../live/streams';
import { STREAM_PROFILE } from '../live/topics';
import { type Look, listDomestic, type MarketView } from '../market-view';
import { futureTermStructure } from '../overview/term-structures';
import { surfaceMapEntry } from '../volatility/surface-map';
import type { KeyRing } from './key-ring';

/**
 * Judged product by product, because trading hours differ between them.
 */
const isTrading = ({ market, at }: MarketView) =>
  listDomestic({ market, at }).filter((product) => market.momentAt(at, product).isOpen);

/** Whole maps of the market, for those who have no terminal to draw them. */
const MAPS: Readonly<Record<string, Stream>> = {
  surfacemap: {
    intervalMs: 5 * SECOND_MS,
    read(view) {
      const rows = isTrading(view).flatMap((product) => {
        const entry = surfaceMapEntry(view, product);
        return entry ? [{ product: product.optionCode, ...entry }] : [];
      });
      // With nothing trading, or no entry to show, this gives undefined rather than an empty list.
      return rows.length > 0 ? rows : undefined;
    },
  },
  futurets: {
    intervalMs: 5 * SECOND_MS,
    // Takes the product's own code, where the surface map uses its option code.
    read(view) {
      const rows = isTrading(view).map((product) => ({
        product: product.code,
        exps: futureTermStructure(view, product),
      }));
      return rows.length > 0 ? rows : undefined;
    },
  },
};

export const topicOf = (source: string) => `${STREAM_TOPIC_PREFIX}/${source}/${STREAM_PROFILE}`;

/**
 * The match is exact. The pair found holds name and stream, which are spread into the envelope as
 * its two arguments.
 */
export const openTopic: BrokerAudience['openTopic'] = (look, topic) => {
  const map = Object.entries(MAPS).find(([source]) => topic === topicOf(source));
  return map ? inEnvelope(...map) : TERMINALS.openTopic(look, topic);
};

/** The live sources for programs: whoever has a key may listen, as long as the key lives. */
export async function startPublicStream(look: Look, keys: KeyRing): Promise<LiveBroker> {
  const broker = await LiveBroker.start(look, {
    openTopic,
    // A subscriber has to unzip each payload before parsing it.
    encode: (content) => gzipSync(JSON.stringify(content)),
    admits: (password) => keys.find(password) !== undefined,
  });
  // Checking the password covers new connections alone; this drops those already open when their
  // key is replaced.
  keys.onEnded((key) => broker.dismiss(key));
  return broker;
}
