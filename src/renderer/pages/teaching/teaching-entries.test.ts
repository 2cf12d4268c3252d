import { expect, it } from 'vitest';
import { findContent } from '../../ground/help/documents/doc-tree';
import { tarvikTeachingConfig } from '../../ground/help/documents/teaching-config';
import { buildSectionUrl, findNeighbours, getResourceLabel, resolveActiveId } from './teaching-entries';

const { docsData, defaultActiveId } = tarvikTeachingConfig;

it.each([
  ['', '/teaching?section=doc-3'],
  ['section=', '/teaching?section=doc-3'],
  ['section=faq', '/teaching?section=faq'],
  ['section=optionMainMonth', '/teaching?section=optionMainMonth'],
  ['a=1&section=nothing&b=2', '/teaching?a=1&section=doc-3&b=2'],
])('turns the query "%s" into %s', (text, url) => {
  const query = new URLSearchParams(text);
  const id = resolveActiveId(docsData, query.get('section'), defaultActiveId);
  expect(buildSectionUrl('/teaching', query, id)).toBe(url);
});

it.each([
  ['tutorials', undefined, '01-今日热点模块'],
  ['tutorial-10', '09-盯盘神器-波动率云图', '页面文档'],
  ['doc-3', '页面文档', '行情高级版'],
  ['faq', '行情高级版', '如何计算隐含波动率？'],
  ['optionMainMonth', '为何展示平值隐波而不是VIX？', undefined],
])('finds what stands before and after %s', (id, previous, next) => {
  const { prevItem, nextItem } = findNeighbours(docsData, id);
  expect([prevItem?.title, nextItem?.title]).toEqual([previous, next]);
});

it('leads from a group of groups to the first entry', () => {
  const items = [{ id: 'all', title: '', children: [{ id: 'first', title: '' }] }];
  expect(findNeighbours(items, 'all')).toEqual({ prevItem: undefined, nextItem: items[0]?.children[0] });
});

it('labels entries by what they hold', () => {
  const label = (id: string) => {
    const content = findContent(docsData, id);
    return content && getResourceLabel(content);
  };
  expect([label('tutorial-1'), label('doc-3'), label('optionMainMonth')]).toEqual(['视频', '文档', '文档']);
});
