type DocNode<Item> = { id: string; children?: readonly Item[] };

/** A group of the teaching documents, at any depth; what the groups hold is not searched. */
export function findDocItem<Item extends DocNode<Item>>(
  docsData: readonly Item[],
  itemId: string,
): Item | undefined {
  for (const item of docsData) {
    const found = item.id === itemId ? item : findDocItem(item.children ?? [], itemId);
    if (found) return found;
  }
  return undefined;
}
