import { isRecord, readFields, readList, toFigureOrNull, toTextOrNull } from '@/shared-core/records';
import type {
  OpenApiConsoleDocs,
  OpenApiConsoleStatus,
  OpenApiUsageLogsPage,
  OpenApiUsageOverview,
} from './public-api-contract';

/** Shown as they are: there null is a word of its own. */
const SHOWN_AS_JSON = new Set(['response_shape', 'response_example', 'example', 'pagination', 'realtime']);

/** A documentation without its nulls: what nobody has written is missing, in lists as well. */
export function omitNulls<Part>(part: Part): Part {
  if (Array.isArray(part)) return part.filter((entry) => entry !== null).map(omitNulls) as Part;
  if (!isRecord(part)) return part;
  const given = Object.entries(part).filter(([, value]) => value !== null);
  return Object.fromEntries(
    given.map(([name, value]) => [name, SHOWN_AS_JSON.has(name) ? value : omitNulls(value)]),
  ) as Part;
}

export function readDocs(answer: OpenApiConsoleDocs | null): OpenApiConsoleDocs {
  const docs = omitNulls(answer ?? {});
  return {
    ...docs,
    endpoints: docs.endpoints?.filter(({ method, path }) => method && path) ?? [],
    mqtt_sources: (docs.mqtt_sources ?? [])
      .filter(({ source }) => source)
      .map((source) => ({ ...source, title: source.title ?? source.source, fields: source.fields ?? [] })),
  };
}

const readLimits = (limits: unknown) =>
  readFields(limits, ['daily_quota', 'rate_limit_per_minute'], toFigureOrNull);

export const readStatus = (status: OpenApiConsoleStatus): OpenApiConsoleStatus => ({
  ...status,
  usage: readFields(status.usage, ['today_count'], toFigureOrNull),
  limits: readLimits(status.limits),
});

export const readOverview = ({ today, limits, daily }: OpenApiUsageOverview): OpenApiUsageOverview => ({
  today: readFields(today, ['count', 'success', 'avg_latency_ms'], toFigureOrNull),
  limits: readLimits(limits),
  daily: readList(daily, (day) => {
    const date = toTextOrNull(day.date);
    return date === null ? null : { date, count: toFigureOrNull(day.count) };
  }),
});

const LOG_TEXTS = ['time', 'request_path', 'error_code', 'request_id'] as const;

export const readLogs = ({ items, ...page }: OpenApiUsageLogsPage): OpenApiUsageLogsPage => {
  const read = readList(items, (item) => ({
    ...readFields(item, LOG_TEXTS, toTextOrNull),
    ...readFields(item, ['status_code', 'latency_ms'], toFigureOrNull),
  }));
  return { ...page, items: read, total: toFigureOrNull(page.total) ?? read.length };
};
