/*
 * Lays out the resources of one teaching entry, with the videos together in one frame and each
 * text in a box of its own below. The resources are split by type and keep their order within each
 * group, so a text listed before a video still appears after it. Videos are embedded as frames,
 * while texts go through the Markdown viewer.
 */
import { ExternalLinkIcon } from 'lucide-react';
import { cn } from '@/ui/cn';
import type { DocContent, DocResource } from './doc-tree';
import { MarkdownViewer } from './MarkdownViewer';

type TeachingContentRendererProps = {
  content: DocContent;
  /** The navigation of a small window lies above the text, and no frame may cover it. */
  isMobileMenuOpen?: boolean;
};

/** The videos and texts of one entry of the teaching documents. */
export function TeachingContentRenderer({ content, isMobileMenuOpen = false }: TeachingContentRendererProps) {
  // The number in a fallback title counts videos only: with a video, a text and an untitled video,
  // the last one is called `视频教程 2`.
  const videos = content.resources.filter((resource) => resource.type === 'video');
  const docs = content.resources.filter((resource) => resource.type === 'doc');
  return (
    <div className="grid gap-4">
      {videos.length > 0 && (
        <div
          className={cn(
            'relative grid gap-6 rounded-lg border border-primary-ink/50 p-4',
            isMobileMenuOpen && 'z-0',
          )}
        >
          {videos.map((video, index) => (
            <Video
              // biome-ignore lint/suspicious/noArrayIndexKey: the list never changes
              key={index}
              video={video}
              title={video.title ?? `视频教程 ${index + 1}`}
              isMobileMenuOpen={isMobileMenuOpen}
            />
          ))}
        </div>
      )}
      {docs.map((doc, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the list never changes
        <div key={index} className="rounded-lg bg-(--teach-bg) p-5">
          <MarkdownViewer content={doc.content} className="prose prose-sm" />
        </div>
      ))}
    </div>
  );
}

type VideoProps = {
  /**
   * Narrows the union to its video member, which is what gives `url` its type here.
   */
  video: Extract<DocResource, { type: 'video' }>;
  title: string;
  isMobileMenuOpen: boolean;
};

/**
 * While the menu is open, `z-0` on the positioned box starts a stacking context of its own, so
 * nothing inside can rise above what lies over the box.
 */
function Video({ video, title, isMobileMenuOpen }: VideoProps) {
  // The link and the frame share one address, so the video can also be watched in a window of its
  // own. The frame may run scripts and keep its own origin, but its sandbox grants neither forms
  // nor pop-ups.
  return (
    <section className="mx-auto w-full max-w-[690px]">
      <div className="mb-2 flex items-center justify-between gap-4">
        <h3 className="text-sm font-semibold">{title}</h3>
        <a
          href={video.url}
          target="_blank"
          rel="noopener noreferrer"
          className="flex items-center gap-1 text-primary-ink hover:underline"
        >
          在新窗口打开
          <ExternalLinkIcon className="size-3" />
        </a>
      </div>
      <div className={cn('relative h-60 md:h-140', isMobileMenuOpen && 'z-0')}>
        <iframe
          src={video.url}
          title={title}
          loading="lazy"
          className="size-full rounded-md"
          sandbox="allow-scripts allow-same-origin allow-presentation allow-fullscreen"
          allow="clipboard-write; encrypted-media; gyroscope; picture-in-picture; fullscreen"
          allowFullScreen
        />
      </div>
    </section>
  );
}
