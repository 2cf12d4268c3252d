import { useEffect } from 'react';
import { createPortal } from 'react-dom';

type HelpImagePreviewProps = { src: string; alt: string; onClose: () => void };

const KEEPS_OPEN = '[data-help-image-preview] img, [data-help-image-thumb]';

/**
 * A picture of the help, enlarged beside the drawer. It closes on any press but one on itself or on another
 * picture. Drawn from within the drawer, which otherwise would take the press for one outside.
 */
export function HelpImagePreview({ src, alt, onClose }: HelpImagePreviewProps) {
  useEffect(() => {
    const handlePress = (event: PointerEvent) => {
      if (!(event.target instanceof Element && event.target.closest(KEEPS_OPEN))) onClose();
    };
    document.addEventListener('pointerdown', handlePress);
    return () => document.removeEventListener('pointerdown', handlePress);
  }, [onClose]);

  return createPortal(
    <div
      data-help-image-preview=""
      className="pointer-events-auto fixed inset-0 z-70 flex items-center justify-center p-6 max-sm:bg-overlay sm:right-120"
    >
      <img src={src} alt={alt} className="max-h-full max-w-full rounded-lg object-contain shadow-float" />
    </div>,
    document.body,
  );
}
