import {
  type DocContent,
  type DocItem,
  findContent,
  findDocItem,
  flattenDocItems,
} from '../../ground/help/documents/doc-tree';

/** The entry that the address asks for, or the default one where it names nothing in the tree. */
export function resolveActiveId(items: readonly DocItem[], requested: string | null, defaultId: string) {
  const known = requested && (findDocItem(items, requested) ?? findContent(items, requested));
  return known ? requested : defaultId;
}

/** The address of an entry; what else the query says stays as it is. */
export function buildSectionUrl(pathname: string, query: URLSearchParams, id: string): string {
  const next = new URLSearchParams(query);
  next.set('section', id);
  return `${pathname}?${next}`;
}

/** The entries before and after one. Groups that only hold other groups have nothing to read and are passed over. */
export function findNeighbours(items: readonly DocItem[], activeId: string) {
  const sequence = flattenDocItems(items).filter((item) => !item.children?.length);
  const index = sequence.findIndex((item) => item.id === activeId);
  return { prevItem: sequence[index - 1], nextItem: sequence[index + 1] };
}

/** Says whether an entry is to be watched or to be read. */
export function getResourceLabel({ resources }: DocContent): string | undefined {
  const hasVideo = resources.some(({ type }) => type === 'video');
  const hasDoc = resources.some(({ type }) => type === 'doc');
  return [hasVideo && '视频', hasDoc && '文档'].filter(Boolean).join('+') || undefined;
}
