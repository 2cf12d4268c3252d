export type MarkdownViewerProps = {
  /** Markdown with tables, formulas between dollar signs and HTML. Only texts of our own: nothing is filtered. */
  content?: string;
  /** In place of the usual look of a text. */
  className?: string;
  onImageClick?: (src: string, alt: string) => void;
};
