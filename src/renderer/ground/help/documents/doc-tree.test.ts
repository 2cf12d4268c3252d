import { expect, it } from 'vitest';
import {
  type DocItem,
  findBreadcrumbPath,
  findContent,
  findDocItem,
  findParentIds,
  flattenDocItems,
} from './doc-tree';
import { tarvikTeachingConfig } from './teaching-config';

const { docsData, defaultActiveId } = tarvikTeachingConfig;

const leaf = (id: string) => ({ id, title: id, resources: [] });
const TREE: DocItem[] = [
  {
    id: 'a',
    title: 'A',
    contents: [leaf('a1')],
    children: [{ id: 'b', title: 'B', contents: [leaf('b1')] }],
  },
];

it('finds groups and contents apart from each other', () => {
  expect([findDocItem(TREE, 'b')?.id, findDocItem(TREE, 'b1')]).toEqual(['b', undefined]);
  expect([findContent(TREE, 'b1')?.id, findContent(TREE, 'b')]).toEqual(['b1', undefined]);
  expect(flattenDocItems(TREE).map(({ id }) => id)).toEqual(['a', 'b', 'b1', 'a1']);
});

it.each([
  ['b1', ['a', 'b', 'b1'], ['a', 'b']],
  ['a1', ['a', 'a1'], ['a']],
  ['a', ['a'], []],
  ['c', [], undefined],
])('leads to %s', (id, path, parents) => {
  expect(findBreadcrumbPath(TREE, id).map((item) => item.id)).toEqual(path);
  expect(findParentIds(TREE, id)).toEqual(parents);
});

it('has one entry for every id, and opens with one of them', () => {
  const ids = flattenDocItems(docsData).map(({ id }) => id);
  expect([ids.length, new Set(ids).size]).toEqual([22, 22]);
  expect(findContent(docsData, defaultActiveId)?.title).toBe('行情轻量版');
});
