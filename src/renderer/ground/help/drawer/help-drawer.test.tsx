// @vitest-environment happy-dom
// The drawer fetches it when it opens, which takes a moment.
import '../documents/MarkdownArticle';
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { MemoryRouter } from 'react-router';
import { afterEach, expect, it } from 'vitest';
import { normalizeLegacyMdxAttributes } from '../documents/normalize-legacy-attributes';
import { parseTeachingHelpMarkdown } from './parse-help-markdown';
import { TeachingMarkdownHelpDrawer } from './TeachingMarkdownHelpDrawer';

afterEach(cleanup);

it('cuts a document into chapters', () => {
  const { intro, sections } = parseTeachingHelpMarkdown(
    '前言\r\n\r\n## 一\r\n正文\r\n### 细节\r\n#  \n# 二\n## \n尾',
  );
  expect(intro).toBe('前言');
  expect(sections).toEqual([
    { id: '0', title: '一', markdown: '正文\n### 细节' },
    { id: '1', title: '', markdown: '' },
    { id: '2', title: '二', markdown: '## \n尾' },
  ]);
});

it.each([
  [`<b style={{ fontSize: '1.5em', opacity: 0.3 }}>`, '<b style="font-size:1.5em;opacity:0.3">'],
  [`<b style={{margin: -1, color: red}}>`, '<b >'],
  [`<i style={{\n  margin: '0 0 0 -1px',\n}}/>`, '<i style="margin:0 0 0 -1px"/>'],
])('writes the style of %s as HTML', (markdown, html) => {
  expect(normalizeLegacyMdxAttributes(markdown)).toBe(html);
});

it('closes first the picture, then the drawer', async () => {
  const markdown = '前言\n## 曲面\n行权价 &lt; 标的 $\\sigma$ <img src="/a.png" alt="曲面图">';
  render(
    <MemoryRouter>
      <TeachingMarkdownHelpDrawer title="说明" markdown={markdown} sectionIdPrefix="test-help-" />
    </MemoryRouter>,
  );
  fireEvent.click(screen.getByRole('button', { name: '功能说明' }));
  const thumb = await screen.findByAltText('曲面图');
  expect(document.getElementById('test-help-0')?.textContent).toContain('行权价 < 标的');
  fireEvent.click(thumb);
  expect(document.querySelector('[data-help-image-preview]')).toBeTruthy();
  fireEvent.keyDown(document.body, { key: 'Escape' });
  expect(document.querySelector('[data-help-image-preview]')).toBeNull();
  expect(screen.getByRole('dialog', { name: '说明' })).toBeTruthy();
  fireEvent.keyDown(document.body, { key: 'Escape' });
  expect(screen.queryByRole('dialog')).toBeNull();
});

it('opens again where it was left', () => {
  render(
    <MemoryRouter>
      <TeachingMarkdownHelpDrawer title="说明" markdown="## 下单" sectionIdPrefix="test-help-" />
    </MemoryRouter>,
  );
  const open = () => {
    fireEvent.click(screen.getByRole('button', { name: '功能说明' }));
    return screen.getByRole('dialog');
  };
  fireEvent.scroll(open(), { target: { scrollTop: 300 } });
  fireEvent.keyDown(document.body, { key: 'Escape' });
  expect(open().scrollTop).toBe(300);
});
