import { compareChinese } from '@/shared-core/products/product-order';
import { scoreSearchFields } from '@/shared-core/products/product-search';
import { PRODUCT_PAGES } from '../../ground/navigation/product-pages';
import type { PageIcon } from '../../ground/records/page-record';
import teaching from '../../pages/teaching/teaching.page';

/** A page that the search leads to. */
export type SearchToolEntry = {
  /** The same as `href`. */
  id: string;
  title: string;
  href: string;
  description?: string;
  /** The entry of the navigation that the page belongs to. */
  group: string;
  /** What else it is found by. */
  keywords: readonly string[];
  icon?: PageIcon;
};

type ToolSource = Pick<SearchToolEntry, 'title' | 'href' | 'description' | 'icon'>;
export type ToolSourceGroup = ToolSource & { children?: readonly ToolSource[] };

const pathWords = (href: string) => href.replaceAll('/', ' ');

function toEntries({ children = [], ...parent }: ToolSourceGroup): SearchToolEntry[] {
  const toEntry = (page: ToolSource, names: readonly string[]): SearchToolEntry => ({
    ...page,
    id: page.href,
    group: parent.title,
    keywords: [...names, pathWords(page.href)],
    icon: page.icon ?? parent.icon,
  });
  return children.length > 0
    ? children.map((child) => toEntry(child, [parent.title, child.title]))
    : [toEntry(parent, [parent.title])];
}

/** One entry for each address; of a page with sub-pages only these. */
export function buildSearchToolEntries(sources: readonly ToolSourceGroup[]): SearchToolEntry[] {
  const byHref = new Map<string, SearchToolEntry>();
  for (const entry of sources.flatMap(toEntries)) {
    if (entry.href && !byHref.has(entry.href)) byHref.set(entry.href, entry);
  }
  return [...byHref.values()];
}

/** Best first: of the pages of a section that is named, the one that bears its name, too. */
export function filterSearchToolEntries(
  entries: readonly SearchToolEntry[],
  query: string,
): SearchToolEntry[] {
  return entries
    .map((tool) => {
      const texts = [tool.title, tool.group, tool.description ?? '', tool.href, ...tool.keywords];
      const score = scoreSearchFields(texts.filter(Boolean), query);
      return { tool, score, titleScore: scoreSearchFields([tool.title], query) };
    })
    .filter(({ score }) => score > 0)
    .sort(
      (one, other) =>
        other.score - one.score ||
        other.titleScore - one.titleScore ||
        compareChinese(one.tool.title, other.tool.title),
    )
    .map(({ tool }) => tool);
}

type NavigationPage = { label: string; path: string; description?: string; icon: PageIcon };

const toSource = ({ label, path, description, icon }: NavigationPage): ToolSource => ({
  title: label,
  href: path,
  description,
  icon,
});

export const tarvikSearchToolEntries: readonly SearchToolEntry[] = buildSearchToolEntries([
  ...PRODUCT_PAGES.map(({ children, ...page }) => ({
    ...toSource(page),
    children: children?.map(toSource),
  })),
  { title: teaching.label, href: teaching.path, icon: teaching.icon },
]);
