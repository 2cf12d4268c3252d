/*
 * Gathers the console's documentation from the tables that define the API, such as `OPERATIONS`,
 * `API_ERRORS` and the default limits, so that a new operation shows up without a change here. The
 * view supplies example values and sources, the origin the addresses.
 */
import {
  DEFAULT_API_LIMITS,
  type OpenApiConsoleDocs,
  PUBLIC_STREAM_PATH,
  REST_BASE_PATH,
} from '@/http/public-api/public-api-contract';
import type { MarketView } from '../market-view';
import { describeSources } from './describe-sources';
import { API_ERRORS } from './failure';
import { addressOf, exampleOf } from './openapi';
import { OPERATIONS } from './operations';

/** What the documentation needs beside the OpenAPI document. The guide's texts are the portal's own. */
export function describeConsole(view: MarketView, origin: string): OpenApiConsoleDocs {
  // For the stream just the leading 'http' is replaced, so that 'https' turns into 'wss' and keeps
  // its encryption, while 'http' turns into 'ws'.
  return {
    default_daily_quota: DEFAULT_API_LIMITS.daily_quota,
    default_rate_limit_per_minute: DEFAULT_API_LIMITS.rate_limit_per_minute,
    endpoints: Object.values(OPERATIONS)
      .flat()
      .map((operation) => ({
        method: 'GET',
        path: `${REST_BASE_PATH}/${operation.path}`,
        operation_id: operation.id,
        route_key: operation.id,
        title: operation.summary,
        example: `curl "${origin}${addressOf(operation, exampleOf(view, operation))}" \\\n  -H "Authorization: Bearer <api_key>"`,
      })),
    errors: [...API_ERRORS],
    mqtt_broker_url: origin.replace(/^http/, 'ws') + PUBLIC_STREAM_PATH,
    mqtt_sources: describeSources(view),
  };
}
