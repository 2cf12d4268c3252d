import { DATA_SOURCES, type DataSource } from '@/http/live/live-contract';
import type { SubscriptionFilter } from './subscription-filter';

/** The fields whose values make a topic of their own, per source. */
const TOPIC_FIELDS: Record<DataSource, readonly string[]> = {
  [DATA_SOURCES.DATAVIEW]: ['instr'],
  [DATA_SOURCES.FITTERPORT]: ['sym', 'exp'],
  [DATA_SOURCES.OPTIONGREEKS]: ['prodUnd', 'expiry_month'],
  [DATA_SOURCES.OPTIONFLOW]: [],
  [DATA_SOURCES.CTAMAP]: [],
};

export const isDataSource = (value: unknown): value is DataSource =>
  typeof value === 'string' && Object.hasOwn(TOPIC_FIELDS, value);

/** The topic that carries a subscription, or none when the filter doesn't lead to one. */
export function buildRealtimeMqttTopic(
  { topicPrefix }: { topicPrefix: string },
  source: DataSource,
  profile: string,
  filter?: SubscriptionFilter,
): string | null {
  const fields = TOPIC_FIELDS[source];
  if (!fields || (fields.length === 0 && filter)) return null;
  let topic = `${topicPrefix}/${source}/${profile}`;
  for (const field of fields) {
    const value = filter?.[field]?.v;
    if (!value) return null;
    topic += `/${field}/${encodeURIComponent(value)}`;
  }
  return topic;
}

/** The source that a topic belongs to, for messages that don't name it themselves. */
export function readTopicSource(topic: string, topicPrefix: string): DataSource | null {
  if (!topic.startsWith(`${topicPrefix}/`)) return null;
  const source = topic.slice(topicPrefix.length + 1).split('/')[0];
  return isDataSource(source) ? source : null;
}
