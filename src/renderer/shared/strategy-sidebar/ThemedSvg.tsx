import { useEffect, useState } from 'react';
import { getLoadedSvgMarkup, loadThemedSvgMarkup } from './themed-svg';

interface Props {
  address: string;
  className?: string;
}

/** One of the application's own icons, in the colours of the theme; nothing while it isn't there. */
export function ThemedSvg({ address, className }: Props) {
  const [loaded, setLoaded] = useState<{ address: string; markup: string | null }>();
  const markup = loaded?.address === address ? loaded.markup : getLoadedSvgMarkup(address);
  useEffect(() => {
    let isShown = true;
    void loadThemedSvgMarkup(address).then((next) => isShown && setLoaded({ address, markup: next }));
    return () => {
      isShown = false;
    };
  }, [address]);
  if (!markup) return null;
  // biome-ignore lint/security/noDangerouslySetInnerHtml: the file comes with the application
  return <span aria-hidden="true" className={className} dangerouslySetInnerHTML={{ __html: markup }} />;
}
