import { DATA_SOURCES, type DataSource, STREAM_TOPIC_PREFIX } from '@/http/live/live-contract';
import { layoutsChangedTopic } from '@/http/workspace/workspace-contract';

/** The one delivery tier: everything, as fast as it comes. */
export const STREAM_PROFILE = 'pro';

/** What a topic asks for: the options on M of one month, say. */
export interface TopicRequest {
  source: DataSource;
  fields: Readonly<Record<string, string>>;
}

const isSource = (name: string | undefined): name is DataSource =>
  Object.values(DATA_SOURCES).some((source) => source === name);

/** Reads "zent/stream/<source>/pro/<field>/<value>…"; nothing for any other topic. */
export function readTopic(topic: string): TopicRequest | undefined {
  if (!topic.startsWith(`${STREAM_TOPIC_PREFIX}/`)) return undefined;
  const [source, profile, ...path] = topic.slice(STREAM_TOPIC_PREFIX.length + 1).split('/');
  if (!isSource(source) || profile !== STREAM_PROFILE) return undefined;
  const fields: Record<string, string> = {};
  for (let i = 0; i < path.length; i += 2) fields[path[i] ?? ''] = decode(path[i + 1] ?? '');
  return { source, fields };
}

function decode(value: string): string {
  try {
    return decodeURIComponent(value);
  } catch {
    return '';
  }
}

export function isLayoutsTopic(topic: string): boolean {
  return topic === layoutsChangedTopic(Number(topic.split('/')[2]));
}
