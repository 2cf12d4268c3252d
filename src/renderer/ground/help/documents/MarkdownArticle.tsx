/*
 * Renders Markdown with formulas and embedded HTML as an article. The text has its legacy
 * attributes normalised first, then passes through the remark plugins, which work on the Markdown,
 * and the rehype plugins, which work on the HTML tree made from it. The component map comes last
 * and gives headings, paragraphs, links and pictures their look.
 */
import 'katex/dist/katex.min.css';
import './prose.css';
import { type ComponentProps, useMemo } from 'react';
import Markdown, { type Components } from 'react-markdown';
import rehypeKatex from 'rehype-katex';
import rehypeRaw from 'rehype-raw';
import remarkGfm from 'remark-gfm';
import remarkMath from 'remark-math';
import { TarvikLink } from '@/components/decorative/TarvikLink';
import { cn } from '@/ui/cn';
import type { MarkdownViewerProps } from './markdown-viewer-props';
import { normalizeLegacyMdxAttributes } from './normalize-legacy-attributes';

const REMARK_PLUGINS = [remarkGfm, remarkMath];
// Formulas first: what the typesetter writes is no longer text that could be taken for HTML.
const REHYPE_PLUGINS = [rehypeKatex, rehypeRaw];

/**
 * A class that comes with the element replaces the default look instead of adding to it. `node` is
 * the parser's own object and is taken out so that it does not reach the DOM element.
 */
const heading = (Level: 'h1' | 'h2' | 'h3' | 'h4', look: string) =>
  function Heading({ node: _node, className, ...props }: ComponentProps<typeof Level> & { node?: unknown }) {
    return <Level {...props} className={className ?? look} />;
  };

const TEXT_PARTS: Components = {
  h1: heading('h1', 'my-4 text-[1.5rem]/[1.35] font-bold'),
  h2: heading('h2', 'my-3 text-[1.25rem]/[1.4] font-bold'),
  h3: heading('h3', 'my-2 text-[1.125rem]/[1.4] font-bold'),
  h4: heading('h4', 'my-2 text-[1rem]/[1.5] font-bold'),
  p: ({ node: _node, className, ...props }) => <p {...props} className={className ?? 'my-2'} />,
  a: ({ node: _node, className, ...props }) => (
    <TarvikLink {...props} className={className ?? 'text-primary-ink hover:underline'} />
  ),
};

/** What a press on a picture of the text leads to is told to whoever watches for presses elsewhere. */
function Picture({ src, alt = '', onImageClick, ...props }: ComponentProps<'img'> & MarkdownViewerProps) {
  const source = typeof src === 'string' ? src : undefined;
  // Without a source or a listener the picture stays plain: pointer, marker attribute and click
  // handler come together or not at all.
  const opens = source && onImageClick;
  return (
    <img
      {...props}
      src={source}
      alt={alt}
      loading="lazy"
      className={cn('my-4 h-auto max-w-full rounded-md', opens && 'cursor-pointer')}
      {...(opens && { 'data-help-image-thumb': '', onClick: () => onImageClick(source, alt) })}
    />
  );
}

/**
 * The default export, because the viewer loads this module on demand and picks `default` from it.
 */
export default function MarkdownArticle({ content = '', className, onImageClick }: MarkdownViewerProps) {
  // `img` is a new component type each time this map is built, and React then mounts every picture
  // afresh. Callers should therefore pass an `onImageClick` that stays the same between renders.
  const components = useMemo<Components>(
    () => ({
      ...TEXT_PARTS,
      img: ({ node: _node, ...props }) => <Picture {...props} onImageClick={onImageClick} />,
    }),
    [onImageClick],
  );
  // A given class replaces `prose`, so a caller who wants to keep that style must name it too, as
  // in `prose prose-sm`.
  return (
    <article className={className ?? 'prose'}>
      <Markdown remarkPlugins={REMARK_PLUGINS} rehypePlugins={REHYPE_PLUGINS} components={components}>
        {normalizeLegacyMdxAttributes(content)}
      </Markdown>
    </article>
  );
}
