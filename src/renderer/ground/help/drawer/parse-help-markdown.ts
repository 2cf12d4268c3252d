export type HelpDocument = {
  intro: string;
  sections: readonly { id: string; title: string; markdown: string }[];
};

/** One or two marks begin a chapter; deeper headings belong to it. */
const SECTION_HEADING = /^#{1,2} (.+)$/;

export function parseTeachingHelpMarkdown(markdown: string): HelpDocument {
  const intro: string[] = [];
  const sections: { title: string; lines: string[] }[] = [];
  for (const line of markdown.replaceAll('\r\n', '\n').split('\n')) {
    const title = SECTION_HEADING.exec(line)?.[1];
    if (title !== undefined) sections.push({ title: title.trim(), lines: [] });
    else (sections.at(-1)?.lines ?? intro).push(line);
  }
  const toText = (lines: readonly string[]) => lines.join('\n').trim();
  return {
    intro: toText(intro),
    sections: sections.map(({ title, lines }, index) => ({
      id: String(index),
      title,
      markdown: toText(lines),
    })),
  };
}
