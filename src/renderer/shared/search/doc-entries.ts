import { VideoIcon } from 'lucide-react';
import type { DocItem } from '../../ground/help/documents/doc-tree';
import { tarvikTeachingConfig } from '../../ground/help/documents/teaching-config';
import type { PageIcon } from '../../ground/records/page-record';
import teaching from '../../pages/teaching/teaching.page';

/** A tutorial or an answer that the search finds. */
export type SearchDocEntry = {
  /** Of the content in the tree of documents. */
  id: string;
  title: string;
  /** The title of the group that holds it. */
  group: string;
  href: string;
  description: string;
  icon?: PageIcon;
};

/** The documents about single pages are read where these pages are. */
export const SEARCH_DOC_GROUP_IDS: ReadonlySet<string> = new Set(['tutorials', 'faq']);

function buildSearchDocEntries(groups: readonly DocItem[]): SearchDocEntry[] {
  return groups
    .filter(({ id }) => SEARCH_DOC_GROUP_IDS.has(id))
    .flatMap(({ title: group, contents = [] }) =>
      contents.map(({ id, title, resources }) => {
        const isVideo = resources.every(({ type }) => type !== 'doc');
        return {
          id,
          title,
          group,
          href: `${teaching.path}?section=${encodeURIComponent(id)}`,
          description: isVideo ? '观看视频教程' : '阅读常见问题',
          icon: isVideo ? VideoIcon : undefined,
        };
      }),
    );
}

export const tarvikSearchDocEntries: readonly SearchDocEntry[] = buildSearchDocEntries(
  tarvikTeachingConfig.docsData,
);
