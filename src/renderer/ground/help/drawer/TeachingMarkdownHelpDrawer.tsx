import { type ReactElement, useCallback, useMemo, useState } from 'react';
import { loadTypesetter, MarkdownViewer } from '../documents/MarkdownViewer';
import { FeatureHelpDrawer, type HelpImage } from './FeatureHelpDrawer';
import { parseTeachingHelpMarkdown } from './parse-help-markdown';

type TeachingMarkdownHelpDrawerProps = {
  title: string;
  /** Its chapters begin with "#" or "##"; what stands before them introduces them. */
  markdown: string;
  sectionIdPrefix: string;
  trigger?: ReactElement;
};

/** Pictures fill the narrow column, and what stands side by side in a wide text stands one below the other. */
const CHAPTER_LOOK =
  'prose text-[13px]! [&_div]:flex! [&_div]:flex-col! [&_div]:flex-wrap! [&_div]:gap-2 [&_img]:w-full [&_strong]:font-medium';

/** The help drawer of a page whose explanation is one of the teaching documents. */
export function TeachingMarkdownHelpDrawer(props: TeachingMarkdownHelpDrawerProps) {
  const { title, markdown, sectionIdPrefix, trigger } = props;
  const { intro, sections } = useMemo(() => parseTeachingHelpMarkdown(markdown), [markdown]);
  const [preview, setPreview] = useState<HelpImage | null>(null);
  const enlarge = useCallback((src: string, alt: string) => setPreview({ src, alt }), []);
  return (
    <FeatureHelpDrawer
      title={title}
      intro={intro}
      sectionIdPrefix={sectionIdPrefix}
      trigger={trigger}
      onApproach={() => void loadTypesetter().catch(() => {})}
      imagePreview={preview}
      onImagePreviewClose={() => setPreview(null)}
      sections={sections.map((section) => ({
        id: section.id,
        title: section.title,
        content: (
          <MarkdownViewer content={section.markdown} className={CHAPTER_LOOK} onImageClick={enlarge} />
        ),
      }))}
    />
  );
}
