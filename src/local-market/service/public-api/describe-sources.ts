/*
 * Documents the stream sources from messages read out of the market. For each source the filters
 * get current values, the topic made from them is opened and read, and the field types and
 * examples come from the message found. A source without a message is still listed, with an empty
 * object as its example.
 */
import type { MqttSourceDoc } from '@/http/public-api/public-api-contract';
import { MINUTE_MS } from '@/shared-core/clock';
import type { MarketView } from '../market-view';
import { excerptOf } from './excerpt';
import { exampleTime } from './parameters';
import { openTopic, topicOf } from './public-stream';
import { STREAM_SOURCES } from './stream-sources';

const typeOf = (value: unknown) =>
  Array.isArray(value) ? 'array' : value === null ? 'number | null' : typeof value;

/** How far back a message is looked for where they are rare. */
const EXAMPLE_SPAN_MS = 30 * MINUTE_MS;

/** What each source carries, with topics and a message of contracts that trade. */
export function describeSources(view: MarketView): MqttSourceDoc[] {
  const at = exampleTime(view) - 1;
  const then = { ...view, at };
  return STREAM_SOURCES.map(({ source, title, description, filter, fields }) => {
    const filters = filter?.(view) ?? [];
    // Filters follow the source's topic as pairs of name and value: a = 1 and b = 2 append
    // "a/1/b/2".
    const topic = [topicOf(source), ...filters.flatMap(({ name, value }) => [name, value])].join('/');
    const message = excerptOf(openTopic(() => then, topic)?.read(then, at - EXAMPLE_SPAN_MS)) as
      | { d: Record<string, unknown> | Record<string, unknown>[] }
      | undefined;
    // `d` holds either one record or a list of them; the first of a list stands for the rest. An
    // empty list or a missing message leaves this undefined, which the optional access below
    // allows for.
    const record = Array.isArray(message?.d) ? message.d[0] : message?.d;
    return {
      source,
      title,
      description,
      topic: topicOf(source),
      filterTemplate: topic,
      filterFields: filters.map(({ name, value, description }) => ({
        name,
        type: 'string',
        description,
        example: value,
      })),
      ...(filters.length > 0 && { filter: '过滤参数必须全部填写；示例为当前主力合约，可直接订阅。' }),
      fields: Object.entries(fields).map(([name, description]) => ({
        name,
        type: typeOf(record?.[name]),
        description,
        example: JSON.stringify(record?.[name]) ?? '',
      })),
      example: JSON.stringify(message ?? {}, null, 2),
    };
  });
}
