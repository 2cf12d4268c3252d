// @vitest-environment happy-dom
import { act, cleanup, render } from '@testing-library/react';
import { afterEach, expect, it } from 'vitest';
import { publishAdjacentNav, useAdjacentNavApi } from './adjacent-navigation';
import { findDocItem } from './find-doc-item';
import { appendSection } from './result-rows';
import { getDocSearchScope, matchesDocTerm } from './scopes';
import { buildWatchLabel, isFrontExp, resolveWatchSymbolId } from './watch-identity';

// Unmounts what a test rendered, so that the next one starts from an empty page.
afterEach(cleanup);

it('names a watched month by what it follows', () => {
  // A fixed month loses its century, 202506 becoming 2506, while a followed main month shows a
  // word in place of the number.
  expect(buildWatchLabel('沪金', '202506', 'fixed')).toBe('沪金:2506');
  expect(buildWatchLabel('沪金', '202506', 'front')).toBe('沪金:主力');
  // In front mode the month has no part in the id, so the id stays the same when the main month
  // rolls over.
  expect(resolveWatchSymbolId('au', '202506', 'front')).toBe('au');
  // Two empty months are equal and still do not count as the front month.
  expect([isFrontExp('', ''), isFrontExp('202506', '202506')]).toEqual([false, true]);
});

type Group = { id: string; children?: Group[]; contents?: { id: string }[] };

it('searches the teaching documents by all their words', () => {
  const doc = { title: '什么是 VIX', group: '常见问题', description: '隐波与主力' };
  // An empty term matches everything, case is ignored, and 隐波 is found although it stands in the
  // description alone.
  expect(['', 'vix', '隐波', '曲面'].map((term) => matchesDocTerm(doc, term))).toEqual([
    true,
    true,
    true,
    false,
  ]);
  expect(['常见问题', '新手教程', '页面文档'].map((group) => getDocSearchScope({ group }))).toEqual([
    'faq',
    'tutorial',
    undefined,
  ]);
  const deep: Group = { id: 'deep' };
  const tree: Group[] = [
    { id: 'a', children: [{ id: 'b', children: [deep] }] },
    { id: 'c', contents: [{ id: 'd' }] },
  ];
  // The search goes down through `children` at any depth tried here, but an entry under `contents`
  // is not found.
  expect([findDocItem(tree, 'deep'), findDocItem(tree, 'd')]).toEqual([deep, undefined]);
  expect([appendSection('tool', []), appendSection('tool', [{ kind: 'tool' }])[0]]).toEqual([
    [],
    { kind: 'section', id: 'tool', label: '工具' },
  ]);
});

function Arrow() {
  const api = useAdjacentNavApi();
  return api && <button type="button" disabled={!api.canNavigate} />;
}

it('shows the frame the navigation of the page, as long as there is one', () => {
  const { container } = render(<Arrow />);
  // Undefined means that there is no button at all, which differs from a button that is enabled.
  const shown = () => container.querySelector('button')?.disabled;
  expect(shown()).toBeUndefined();
  let end = () => {};
  act(() => {
    end = publishAdjacentNav({ canNavigate: false, navigateAdjacent: () => false });
  });
  expect(shown()).toBe(true);
  act(() => end());
  expect(shown()).toBeUndefined();
});
