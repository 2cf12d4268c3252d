import { type ReactNode, useState } from 'react';
import { cn } from '@/ui/cn';

/** Content of every section is as wide. */
export const PAGE_MAX = 'mx-auto w-full max-w-6xl px-6';

interface LandingSectionProps {
  title: string;
  description: string;
  /**
   * Becomes the element's id, so it must be unique on the page.
   */
  id: string;
  isMuted?: boolean;
  children: ReactNode;
}

export const LandingSection = ({ title, description, id, isMuted, children }: LandingSectionProps) => (
  <section id={id} className={cn('shrink-0 py-14', isMuted && 'bg-muted/50')}>
    <div className={PAGE_MAX}>
      <h2 className="text-2xl font-bold">{title}</h2>
      <p className="mt-2 mb-8 text-sm text-muted-foreground">{description}</p>
      {children}
    </div>
  </section>
);

export const InDevelopment = () => (
  <span className="shrink-0 rounded-full border border-code-line px-2 py-0.5 text-2xs text-code-plain">
    开发中
  </span>
);

/** A picture of one of the app's pages; where there is none, its place stays dark. */
export function PagePicture({ src, alt, className }: { src: string; alt: string; className?: string }) {
  // Remembers which address failed rather than that one did. When `src` changes, the comparison no
  // longer holds and the new picture gets its own try.
  const [failed, setFailed] = useState<string>();
  if (failed === src) return <div className={cn('bg-code-ground', className)} />;
  return (
    <img
      src={src}
      alt={alt}
      loading="lazy"
      decoding="async"
      className={cn('bg-code-ground object-cover object-left-top', className)}
      onError={() => setFailed(src)}
    />
  );
}
