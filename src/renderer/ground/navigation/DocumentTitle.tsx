import { useEffect } from 'react';

interface DocumentTitleProps {
  code?: string | undefined;
  /** The profile of the product that the page shows; without one the title stays as it is. */
  activeProfile?: object | null | undefined;
  disableDynamicTitle?: boolean;
}

/** Puts a product's code before the window's title for as long as the page shows it. */
export function DocumentTitle({ code, activeProfile, disableDynamicTitle = false }: DocumentTitleProps) {
  const shownCode = !disableDynamicTitle && activeProfile ? code : undefined;
  useEffect(() => {
    if (!shownCode) return;
    const baseTitle = document.title;
    document.title = `${shownCode} | ${baseTitle}`;
    return () => {
      document.title = baseTitle;
    };
  }, [shownCode]);
  return null;
}
