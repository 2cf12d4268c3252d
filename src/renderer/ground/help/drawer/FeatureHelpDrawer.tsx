import { ArrowDownRightIcon, CircleQuestionMarkIcon } from 'lucide-react';
import { type ReactElement, type ReactNode, useCallback, useRef, useState } from 'react';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { Sheet, SheetContent, SheetDescription, SheetHeader, SheetTitle, SheetTrigger } from '@/ui/Sheet';
import { HelpImagePreview } from './HelpImagePreview';

type HelpSection = { id: string; title: string; content: ReactNode };
export type HelpImage = { src: string; alt: string };

type FeatureHelpDrawerProps = {
  title: string;
  intro?: string;
  sections: readonly HelpSection[];
  /** Keeps the chapters of two drawers on one page apart: "gex-lens-help-". */
  sectionIdPrefix: string;
  bodyClassName?: string;
  /** The enlarged picture, if the page shows any. */
  imagePreview?: HelpImage | null;
  onImagePreviewClose?: () => void;
  onOpenChange?: (open: boolean) => void;
  /** The pointer has reached the button: the drawer will probably be opened. */
  onApproach?: () => void;
  /** In place of the button 功能说明. */
  trigger?: ReactElement;
};

const sectionDomId = (prefix: string, id: string) => prefix + id;
const chapterNo = (index: number) => String(index + 1).padStart(2, '0');

export function scrollToSection(prefix: string, id: string): void {
  document.getElementById(sectionDomId(prefix, id))?.scrollIntoView({ behavior: 'smooth', block: 'start' });
}

/**
 * Explains a page from its right edge, chapter by chapter. It covers the page, so whoever follows it step by step
 * closes it for each of them, and finds it again where he left it.
 */
export function FeatureHelpDrawer(props: FeatureHelpDrawerProps) {
  const { title, intro, sections, sectionIdPrefix, imagePreview, onImagePreviewClose, trigger } = props;
  const [open, setOpen] = useState(false);
  const readTo = useRef(0);
  const goOnReading = useCallback((text: HTMLDivElement | null) => {
    if (text) text.scrollTop = readTo.current;
  }, []);
  const closePreview = () => onImagePreviewClose?.();
  const changeOpen = (next: boolean) => {
    setOpen(next);
    props.onOpenChange?.(next);
    if (!next) closePreview();
  };
  const stayForPreview = (event: Event) => {
    if (imagePreview) event.preventDefault();
  };

  return (
    <Sheet open={open} onOpenChange={changeOpen}>
      <SheetTrigger asChild onPointerEnter={props.onApproach}>
        {trigger ?? (
          <Button variant="ghost" size="xs">
            <CircleQuestionMarkIcon />
            功能说明
          </Button>
        )}
      </SheetTrigger>
      <SheetContent
        ref={goOnReading}
        onScroll={(event) => {
          readTo.current = event.currentTarget.scrollTop;
        }}
        overlayClassName="z-60"
        className={cn('z-60 w-full max-w-none gap-8 p-6 sm:max-w-120', props.bodyClassName)}
        {...(!intro && { 'aria-describedby': undefined })}
        onInteractOutside={stayForPreview}
        onEscapeKeyDown={(event) => {
          if (!imagePreview) return;
          event.preventDefault();
          closePreview();
        }}
      >
        <SheetHeader>
          <SheetTitle className="text-lg">{title}</SheetTitle>
          {intro && <SheetDescription className="mt-1 text-sm/6">{intro}</SheetDescription>}
        </SheetHeader>
        <nav aria-label="章节目录">
          <ol className="divide-y border-y">
            {sections.map((section, index) => (
              <li key={section.id}>
                <button
                  type="button"
                  className="group flex w-full items-center gap-3 py-2 text-left text-sm hover:text-primary-ink"
                  onClick={() => scrollToSection(sectionIdPrefix, section.id)}
                >
                  <span className="text-2xs text-muted-foreground">{chapterNo(index)}</span>
                  {section.title}
                  <ArrowDownRightIcon className="ml-auto size-3.5 opacity-0 group-hover:opacity-100" />
                </button>
              </li>
            ))}
          </ol>
        </nav>
        <div className="grid gap-12">
          {sections.map(({ id, title: heading, content }, index) => (
            <section
              key={id}
              id={sectionDomId(sectionIdPrefix, id)}
              aria-label={heading}
              className="scroll-mt-10"
            >
              <h3 className="mb-3 flex items-baseline gap-3 text-base font-semibold">
                <span className="text-2xs text-primary-ink">{chapterNo(index)}</span>
                {heading}
              </h3>
              {content}
            </section>
          ))}
        </div>
        {imagePreview && <HelpImagePreview {...imagePreview} onClose={closePreview} />}
      </SheetContent>
    </Sheet>
  );
}
