/*
 * Turns the documentation and a search text into the four sections of the contents. Endpoints are
 * filtered first and then shared out among the groups by tag, while sources and fixed pages are
 * filtered as each section is made. All four sections are returned even when nothing in them
 * matches; only empty groups are dropped.
 */
import type { PublicDocs } from '../model/public-docs';
import { MQTT_NEW_SOURCES } from '../stream/stream-docs';

type SectionKey = 'rest' | 'mqtt' | 'mcp' | 'ref';

export interface DocsItem {
  readonly key: string;
  readonly label: string;
  /** "WS" for sources of the stream. */
  readonly method?: string;
  readonly isNew?: boolean;
}

export interface DocsGroup {
  /** None for endpoints whose tag has no title. */
  readonly key?: string;
  readonly title: string;
  readonly items: readonly DocsItem[];
}

export interface DocsSection {
  readonly key: SectionKey;
  readonly title: string;
  readonly count: number;
  readonly items: readonly DocsItem[];
  readonly groups: readonly DocsGroup[];
  readonly isNew: boolean;
}

/** All pages of the documentation that match what is searched for. */
export function createDocsTree(docs: PublicDocs, query: string): DocsSection[] {
  // An empty or blank query becomes '', which every text includes, so the whole tree comes back.
  const wanted = query.trim().toLowerCase();
  const matches = (...texts: string[]) => texts.some((text) => text.toLowerCase().includes(wanted));
  // The key is searched as well as the label, so "mqtt" finds every source through keys such as
  // "mqtt:dataview".
  const pages = (...items: DocsItem[]) => items.filter(({ label, key }) => matches(label, key));

  // The index is that of the full list, taken before anything is left out: the fourth endpoint is
  // "rest:3" under any query, so a selected key keeps its meaning while the reader searches.
  const endpoints = docs.endpoints.flatMap((endpoint, index) => {
    const { title, path, method, tag } = endpoint;
    return matches(title, path) ? [{ tag, item: { key: `rest:${index}`, label: title, method } }] : [];
  });
  // Tags outside this set, and endpoints without a tag, fall into the last group, so no matching
  // endpoint is lost.
  const titled = new Set(docs.groups.map(({ key }) => key));
  const itemsOf = (belongs: (tag: string | undefined) => boolean) =>
    endpoints.filter(({ tag }) => belongs(tag)).map(({ item }) => item);
  const groups: DocsGroup[] = [
    ...docs.groups.map(({ key, title }) => ({ key, title, items: itemsOf((tag) => tag === key) })),
    { title: '其他接口', items: itemsOf((tag) => tag === undefined || !titled.has(tag)) },
  ];

  const sources = docs.sources.map(({ source, title }) => ({
    key: `mqtt:${source}`,
    label: title,
    method: 'WS',
    isNew: MQTT_NEW_SOURCES.has(source),
  }));
  // Count and badge come from the items that passed the search, so a new source that does not
  // match no longer marks its section.
  const section = (key: SectionKey, title: string, items: DocsItem[]): DocsSection => ({
    key,
    title,
    count: items.length,
    items,
    groups: [],
    isNew: items.some(({ isNew }) => isNew),
  });
  return [
    {
      ...section('rest', 'REST 接口', pages({ key: 'guide', label: '接入指南' })),
      // The guide is no endpoint.
      count: endpoints.length,
      groups: groups.filter(({ items }) => items.length > 0),
    },
    section('mqtt', 'MQTT 实时订阅', pages({ key: 'mqtt-connect', label: '连接与鉴权' }, ...sources)),
    section('mcp', 'MCP', pages({ key: 'mcp', label: 'MCP 接入' })),
    section('ref', '参考', pages({ key: 'errors', label: '错误码' })),
  ];
}
