import { AnimatePresence, MotionConfig, motion } from 'motion/react';
import { useState } from 'react';
import { cn } from '@/ui/cn';
import { Tooltip, TooltipContent, TooltipTrigger } from '@/ui/Tooltip';
import { useNavigation, useWantedPathname } from '../../../ground/navigation/navigation';
import {
  findBestMatchingChildPath,
  findProductPage,
  PRODUCT_PAGES,
  type ProductPage,
} from '../../../ground/navigation/product-pages';
import { TarvikExpiryCalendarHost } from '../../../pages/expiry-calendar/TarvikExpiryCalendarHost';
import { ClientUserMenu } from '../../account-menu/ClientUserMenu';
import { TarvikGlobalSearch } from '../../search/TarvikGlobalSearch';
import { TarvikWatchlistHost } from '../../watchlist/TarvikWatchlistHost';
import { SubPageMenu } from './SubPageMenu';
import { useHoverMenu } from './use-hover-menu';

interface PageNavigationSidebarProps {
  contentZoom: number;
  onContentZoomChange(factor: number): void;
}

/** An entry and the gap below it, in rem. */
const ENTRY_PITCH = 3;

/** The narrow column of icons that leads to the product pages. */
export function PageNavigationSidebar({ contentZoom, onContentZoomChange }: PageNavigationSidebarProps) {
  const navigation = useNavigation();
  const pathname = useWantedPathname();
  const [hoveredId, setHoveredId] = useState<string | null>(null);
  const menu = useHoverMenu();
  const activeIndex = PRODUCT_PAGES.findIndex(({ id }) => id === findProductPage(pathname)?.id);
  const activeId = PRODUCT_PAGES[activeIndex]?.id;

  const goTo = (path: string) => {
    menu.close();
    navigation.push(path);
  };

  const entryButton = (page: ProductPage) => (
    <button
      type="button"
      aria-label={page.label}
      aria-current={page.id === activeId ? 'page' : undefined}
      className={cn(
        'relative flex size-10 items-center justify-center rounded-lg transition-colors',
        page.id === activeId ? 'text-on-fill' : 'text-muted-foreground hover:text-foreground',
      )}
      onClick={() => goTo(findBestMatchingChildPath(page.children, pathname) ?? page.path)}
    >
      {page.id === hoveredId && page.id !== activeId && (
        <motion.span
          className="absolute inset-0 rounded-lg bg-accent"
          initial={{ opacity: 0 }}
          animate={{ opacity: 1 }}
          transition={{ duration: 0.15 }}
        />
      )}
      <span className="relative">
        <page.icon size={22} />
      </span>
    </button>
  );

  return (
    <MotionConfig reducedMotion="user">
      <aside className="z-30 flex w-12 shrink-0 flex-col items-center border-r border-border bg-card py-1.5">
        <nav
          aria-label="产品页面"
          className="relative flex flex-col gap-2"
          onPointerLeave={() => setHoveredId(null)}
        >
          {activeId && (
            <span
              aria-hidden="true"
              className="absolute size-10 rounded-lg bg-zent-brand transition-transform duration-200 ease-out motion-reduce:transition-none"
              style={{ transform: `translateY(${activeIndex * ENTRY_PITCH}rem)` }}
            />
          )}
          {PRODUCT_PAGES.map((page) =>
            page.children ? (
              <div
                key={page.id}
                className="relative"
                onPointerEnter={() => {
                  setHoveredId(page.id);
                  menu.open(page.id);
                }}
                onPointerLeave={menu.closeSoon}
              >
                {entryButton(page)}
                <AnimatePresence>
                  {menu.openId === page.id && (
                    <SubPageMenu
                      page={page}
                      pathname={pathname}
                      onSelect={goTo}
                      onPointerEnter={menu.keepOpen}
                      onPointerLeave={menu.closeSoon}
                    />
                  )}
                </AnimatePresence>
              </div>
            ) : (
              <Tooltip key={page.id}>
                <TooltipTrigger asChild onPointerEnter={() => setHoveredId(page.id)}>
                  {entryButton(page)}
                </TooltipTrigger>
                <TooltipContent side="right" sideOffset={8}>
                  {page.label}
                </TooltipContent>
              </Tooltip>
            ),
          )}
        </nav>
        <div className="mt-auto flex w-full flex-col items-center gap-2 border-t border-border pt-2">
          <TarvikGlobalSearch />
          <TarvikWatchlistHost />
          <TarvikExpiryCalendarHost />
          <ClientUserMenu contentZoom={contentZoom} onContentZoomChange={onContentZoomChange} />
        </div>
      </aside>
    </MotionConfig>
  );
}
