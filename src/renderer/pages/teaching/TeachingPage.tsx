import { BookOpenIcon, MenuIcon, XIcon } from 'lucide-react';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { findBreadcrumbPath, findContent, findDocItem } from '../../ground/help/documents/doc-tree';
import { TeachingContentRenderer } from '../../ground/help/documents/TeachingContentRenderer';
import type { TeachingConfig } from '../../ground/help/documents/teaching-config';
import { useNavigation, usePathname, useSearchParams } from '../../ground/navigation/navigation';
import { BreadcrumbNav } from './BreadcrumbNav';
import { DocsNavigation } from './DocsNavigation';
import { TreeNav } from './TreeNav';
import { buildSectionUrl, findNeighbours, resolveActiveId } from './teaching-entries';

/** The teaching documents: their tree at the left, and the entry that the address names. */
export function TeachingPage({ config }: { config: TeachingConfig }) {
  const { docsData, defaultActiveId } = config;
  const { replace } = useNavigation();
  const pathname = usePathname();
  const query = useSearchParams();
  const requestedId = query.get('section');
  const activeId = resolveActiveId(docsData, requestedId, defaultActiveId);
  const [menuOpen, setMenuOpen] = useState(false);
  const reader = useRef<HTMLDivElement>(null);

  // Entries replace each other in the history, so that "back" leaves the page.
  const activeUrl = buildSectionUrl(pathname, query, activeId);
  useEffect(() => {
    if (requestedId !== activeId) replace(activeUrl);
  }, [requestedId, activeId, activeUrl, replace]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: every entry is read from its beginning
  useLayoutEffect(() => {
    reader.current?.scrollTo(0, 0);
  }, [activeId]);

  const select = (id: string) => {
    setMenuOpen(false);
    if (id !== activeId) replace(buildSectionUrl(pathname, query, id));
  };

  return (
    <main className="@container relative flex h-full min-h-0 overflow-hidden">
      {menuOpen && (
        <button
          type="button"
          aria-label="关闭文档导航"
          tabIndex={-1}
          className="absolute inset-0 z-10 bg-overlay @min-[1024px]:hidden"
          onClick={() => setMenuOpen(false)}
        />
      )}
      <aside
        aria-label="文档导航"
        className={cn(
          'flex w-[min(85%,20rem)] shrink-0 flex-col border-r bg-card',
          '@max-[1024px]:absolute @max-[1024px]:inset-y-0 @max-[1024px]:left-0 @max-[1024px]:z-20',
          '@max-[1024px]:transition-[translate,visibility] @max-[1024px]:duration-200 motion-reduce:transition-none',
          !menuOpen && '@max-[1024px]:invisible @max-[1024px]:-translate-x-full',
        )}
      >
        <header className="flex shrink-0 items-center gap-2.5 border-b px-4 py-3">
          <BookOpenIcon className="size-5 text-primary-ink" />
          <div className="min-w-0 flex-1">
            <h1 className="text-sm font-semibold">文档导航</h1>
            <p className="text-2xs text-muted-foreground">学习指南与教程</p>
          </div>
          <Button
            variant="ghost"
            size="icon-sm"
            aria-label="关闭"
            className="@min-[1024px]:hidden"
            onClick={() => setMenuOpen(false)}
          >
            <XIcon />
          </Button>
        </header>
        <div className="min-h-0 flex-1 overflow-y-auto p-2 [scrollbar-gutter:stable]">
          <TreeNav items={docsData} activeId={activeId} onItemClick={select} />
        </div>
      </aside>
      <div className="flex min-w-0 flex-1 flex-col">
        <div className="flex h-10 shrink-0 items-center gap-2 border-b px-4">
          <Button
            variant="ghost"
            size="icon-sm"
            aria-label="打开文档导航"
            className="@min-[1024px]:hidden"
            onClick={() => setMenuOpen(true)}
          >
            <MenuIcon />
          </Button>
          <BreadcrumbNav path={findBreadcrumbPath(docsData, activeId)} />
        </div>
        {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the keys scroll what has the focus */}
        <div ref={reader} tabIndex={0} className="min-h-0 flex-1 overflow-y-auto outline-none">
          <div className="mx-auto max-w-4xl p-5">
            <Entry config={config} id={activeId} isMobileMenuOpen={menuOpen} />
            <DocsNavigation {...findNeighbours(docsData, activeId)} onItemClick={select} />
          </div>
        </div>
      </div>
    </main>
  );
}

interface EntryProps {
  config: TeachingConfig;
  id: string;
  isMobileMenuOpen: boolean;
}

function Entry({ config: { docsData }, id, isMobileMenuOpen }: EntryProps) {
  const content = findContent(docsData, id);
  if (content) return <TeachingContentRenderer content={content} isMobileMenuOpen={isMobileMenuOpen} />;
  const group = findDocItem(docsData, id);
  if (!group) return <p>内容不存在</p>;
  return (
    <article className="prose">
      <h1 className="my-4 text-[1.5rem]/[1.35] font-bold">{group.title}</h1>
      <p>请从左侧导航选择具体的内容。</p>
    </article>
  );
}
