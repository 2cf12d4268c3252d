import { useMemo, useState, useTransition } from 'react';
import { useLocation, useNavigate } from 'react-router';
import { useLatest } from '@/ui/use-latest';
import type { PageNavigation } from '../ground/navigation/navigation';
import { currentPathname, isPathWithin } from '../ground/navigation/paths';

const pathOf = (url: string) => url.replace(/[?#].*$/, '');

/** The ways to other pages, and the one that was asked for and is still being drawn. */
export function usePageNavigation(): { navigation: PageNavigation; wantedPathname: string | null } {
  const navigate = useNavigate();
  const shown = useLatest(useLocation().pathname);
  const [wantedPathname, setWantedPathname] = useState<string | null>(null);
  const [isOpening, startOpening] = useTransition();
  const navigation = useMemo(
    () => ({
      push(url: string) {
        setWantedPathname(pathOf(url));
        startOpening(() => void navigate(url));
      },
      replace(url: string) {
        // A page that completes its own address must not take the place of the one that the user has gone on to.
        const isLeft = currentPathname() !== shown.current;
        if (!isLeft || !isPathWithin(pathOf(url), shown.current)) void navigate(url, { replace: true });
      },
      back: () => void navigate(-1),
    }),
    [navigate, shown],
  );
  return { navigation, wantedPathname: isOpening ? wantedPathname : null };
}
