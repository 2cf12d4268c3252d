import type { ReactNode } from 'react';

export type DocResource =
  /** The address of the video's page; empty until there is one. */
  | { type: 'video'; url: string; title?: string }
  /** Markdown. */
  | { type: 'doc'; content: string };

/** A video or an answer: a leaf of the tree. */
export type DocContent = { id: string; title: string; resources: readonly DocResource[] };

/** A group. Ids are unique in the whole tree, contents included. */
export type DocItem = {
  id: string;
  title: string;
  icon?: ReactNode;
  children?: readonly DocItem[];
  contents?: readonly DocContent[];
};

/** A content as an entry of a list or a path. */
export type LeafItem = { id: string; title: string; children: readonly [] };

const toLeaf = ({ id, title }: DocContent): LeafItem => ({ id, title, children: [] });

/** A group at any depth; what the groups hold is not searched. */
export function findDocItem(items: readonly DocItem[], id: string): DocItem | undefined {
  for (const item of items) {
    const found = item.id === id ? item : findDocItem(item.children ?? [], id);
    if (found) return found;
  }
  return undefined;
}

export function findContent(items: readonly DocItem[], id: string): DocContent | undefined {
  for (const { contents, children = [] } of items) {
    const found = contents?.find((content) => content.id === id) ?? findContent(children, id);
    if (found) return found;
  }
  return undefined;
}

/** Every group, followed by its groups, then by its contents. */
export function flattenDocItems(items: readonly DocItem[]): (DocItem | LeafItem)[] {
  return items.flatMap((item) => [
    item,
    ...flattenDocItems(item.children ?? []),
    ...(item.contents ?? []).map(toLeaf),
  ]);
}

/** From the top group down to the entry itself; empty when the tree has no such entry. */
export function findBreadcrumbPath(items: readonly DocItem[], id: string): (DocItem | LeafItem)[] {
  for (const item of items) {
    if (item.id === id) return [item];
    const below = findBreadcrumbPath(item.children ?? [], id);
    if (below.length > 0) return [item, ...below];
    const content = item.contents?.find((candidate) => candidate.id === id);
    if (content) return [item, toLeaf(content)];
  }
  return [];
}

/** The groups around an entry, from the top; none when the tree has no such entry. */
export function findParentIds(items: readonly DocItem[], id: string): string[] | undefined {
  const path = findBreadcrumbPath(items, id);
  return path.length > 0 ? path.slice(0, -1).map((item) => item.id) : undefined;
}
