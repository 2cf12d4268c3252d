import { ChartCandlestickIcon, CircleQuestionMarkIcon, LayoutGridIcon, VideoIcon } from 'lucide-react';

/** What the search finds; the id is also the kind of the results. */
export const SCOPES = [
  { id: 'profile', label: '品种合约', icon: ChartCandlestickIcon, hint: '搜索品种名称 / 代码' },
  { id: 'tool', label: '功能菜单', icon: LayoutGridIcon, hint: '搜索功能菜单，如 GEX、曲面' },
  { id: 'tutorial', label: '新手教程', icon: VideoIcon, hint: '搜索视频教程，如 行情、曲面' },
  { id: 'faq', label: '常见问题', icon: CircleQuestionMarkIcon, hint: '搜索常见问题，如 主力、隐波' },
] as const;

export type SearchScopeId = (typeof SCOPES)[number]['id'];
export type DocSearchScope = Extract<SearchScopeId, 'tutorial' | 'faq'>;

export type SearchableDoc = {
  title: string;
  /** The title of the teaching group that holds it. */
  group?: string;
  description?: string;
};

/** Documents of other groups are not searched. */
export function getDocSearchScope({ group }: Pick<SearchableDoc, 'group'>): DocSearchScope | undefined {
  if (group === '新手教程') return 'tutorial';
  return group === '常见问题' ? 'faq' : undefined;
}

/** `term` comes trimmed and in lower case. */
export function matchesDocTerm({ title, group, description }: SearchableDoc, term: string): boolean {
  return [title, group, description].some((text) => text?.toLowerCase().includes(term));
}
