/*
 * Connects the paths of the option flow to the ranking, the alerts and two stores of personal
 * settings. Market answers call `look` anew for each request, so they follow the current view,
 * while saved filters and columns are read and written per user. Request bodies are described by
 * schemas, whose defaults fill what the client leaves out.
 */
import { z } from 'zod';
import {
  FLOW_PATHS,
  type FlowColumnSetting,
  type RankingReply,
  type SavedFlowFilter,
} from '@/http/flow/flow-contract';
import { formatTime } from '@/shared-core/clock';
import { ServiceFailure } from '../failure';
import type { Look } from '../market-view';
import type { Belonging } from '../personal/belongings';
import { open, personal, type Route } from '../route';
import { recentAlerts } from './alerts';
import { rankOptions } from './ranking';

const DEFAULT_PAGE_SIZE = 50;
/**
 * A larger page does not pass the schema; it is not cut down to this size.
 */
const LARGEST_PAGE = 500;

/**
 * An empty object asks for the first 50 rows by traded value, the highest first. A condition's
 * value is either one text or a pair of bounds, and the ranking tells them apart by that form.
 */
const rankingRequest = z.object({
  conditions: z
    .array(
      z.object({
        field: z.string(),
        value: z.union([z.string(), z.array(z.union([z.string(), z.number()])).length(2)]),
      }),
    )
    .default([]),
  keywords: z.string().nullish(),
  page: z.number().int().min(1).default(1),
  pageSize: z.number().int().min(1).max(LARGEST_PAGE).default(DEFAULT_PAGE_SIZE),
  sortConfig: z
    .array(z.object({ id: z.string(), desc: z.boolean() }))
    .default([{ id: 'volume_value', desc: true }]),
});

const filterContent = z.object({
  dteRange: z.tuple([z.number(), z.number()]),
  filterValues: z.record(z.string(), z.object({ min: z.string(), max: z.string() })),
  selectedSector: z.string(),
});

const columnSetting = z.object({ key: z.string(), visible: z.boolean(), order: z.number() });

/** Which options are traded, and how; with the ways in which users look at them. */
export function flowRoutes(
  look: Look,
  filters: Belonging<SavedFlowFilter>,
  columns: Belonging<FlowColumnSetting>,
): Route[] {
  return [
    open(
      'POST',
      FLOW_PATHS.ranking,
      ({ body: { page, pageSize, keywords, ...query } }): RankingReply => {
        const rows = rankOptions(look(), { ...query, keywords: keywords ?? '' });
        // The total counts the rows before the cut, so the client can work out the number of
        // pages.
        return { data: rows.slice((page - 1) * pageSize, page * pageSize), totalCount: rows.length };
      },
      { body: rankingRequest },
    ),
    // No scanner runs here: none has found anything.
    open('POST', FLOW_PATHS.scanner, (): RankingReply => ({ data: [], totalCount: 0 })),
    open('GET', FLOW_PATHS.alerts, () => recentAlerts(look())),
    personal('GET', FLOW_PATHS.filters, ({ user }) => filters.of(user)),
    personal(
      'POST',
      FLOW_PATHS.filters,
      ({ user, body }) => {
        const own = filters.of(user);
        const now = formatTime(Date.now());
        // Ids 1, 2 and 5 give 6, and an empty list gives 1. Once the highest is deleted, its
        // number is given out again.
        const id = Math.max(0, ...own.map((filter) => filter.id)) + 1;
        // The schema drops keys that it does not name, so the spread cannot replace the id or the
        // name.
        const filter = { id, name: body.name, ...body.filterData, createdAt: now, updatedAt: now };
        filters.put(user, [...own, filter]);
        return filter;
      },
      { body: z.object({ name: z.string().trim().min(1), filterData: filterContent }) },
    ),
    personal('DELETE', FLOW_PATHS.filter, ({ user, params }) => {
      const own = filters.of(user);
      // The id in the path is text, the stored one a number.
      const left = own.filter(({ id }) => String(id) !== params.id);
      // Nothing was removed, so the id is unknown and the store stays untouched.
      if (left.length === own.length) throw new ServiceFailure(404, '没有该筛选');
      filters.put(user, left);
    }),
    personal('GET', FLOW_PATHS.columnSettings, ({ user }) => columns.of(user)),
    personal('POST', FLOW_PATHS.columnSettings, ({ user, body }) => columns.put(user, body.columns), {
      body: z.object({ columns: z.array(columnSetting) }),
    }),
  ];
}
