import { PAGES } from '../../ground/navigation/pages';
import { isPathWithin } from '../../ground/navigation/paths';

/** Pages that are counted each for itself, whatever code follows in the path; the longer path first. */
const PAGE_KEY_BASES: readonly string[] = PAGES.map((page) => page.path)
  .filter((path) => path.split('/').length > 2)
  .sort((one, other) => other.length - one.length);

/** First segments of the product's pages. */
const PRODUCT_ROOTS: ReadonlySet<string | undefined> = new Set(PAGES.map(({ path }) => path.split('/')[1]));

const OPTION_CHAIN = /^\/trade(\/[^/]+)?\/option-chain$/;

/** The page as usage figures name it; nothing for a path that is no product page. */
export function resolvePageKey(pathname: string): string | undefined {
  const path = pathname.replace(/\/$/, '');
  if (OPTION_CHAIN.test(path)) return '/trade/[code]/option-chain';
  const base = PAGE_KEY_BASES.find((candidate) => isPathWithin(path, candidate));
  if (base) return base;
  const root = path.split('/')[1];
  return PRODUCT_ROOTS.has(root) ? `/${root}` : undefined;
}
