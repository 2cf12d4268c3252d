import { CircleCheckIcon, InfoIcon, OctagonXIcon, TriangleAlertIcon } from 'lucide-react';
import { DismissableLayer } from 'radix-ui/internal';
import { type CSSProperties, type MouseEvent, useMemo } from 'react';
import { Toaster as Sonner, type ToasterProps } from 'sonner';
import { cn } from '@/ui/cn';
import { useThemeName } from '@/ui/theme-name';
import { LoadingRing } from './LoadingRing';

const ICONS: ToasterProps['icons'] = {
  success: <CircleCheckIcon className="size-4" />,
  info: <InfoIcon className="size-4" />,
  warning: <TriangleAlertIcon className="size-4" />,
  error: <OctagonXIcon className="size-4" />,
  loading: <LoadingRing />,
};

/** The colours come from the window's theme, whichever it is. */
const COLOURS = {
  '--normal-bg': 'var(--popover)',
  '--normal-text': 'var(--popover-foreground)',
  '--normal-border': 'var(--border)',
  '--border-radius': '4px',
} as CSSProperties;

/** Marks a notice that stays until the user closes it. */
export const LASTING = 'lasting-notice';

/**
 * A click anywhere on a notice closes it; its buttons and links do what they say. One that stays wants to be read, and
 * the click may have been meant for what lies under it: that goes by its buttons alone.
 */
function closeClicked({ target }: MouseEvent): void {
  if (!(target instanceof Element) || target.closest(`button, a, .${LASTING}`)) return;
  target.closest('[data-sonner-toast]')?.querySelector<HTMLElement>('[data-close-button]')?.click();
}

/**
 * Where notices appear; see `toast` for showing one. They take clicks over every dialog, and neither such a click nor
 * the focus it would bring is one outside of the dialog.
 */
export function Toaster({ className, style, ...props }: ToasterProps) {
  const themeName = useThemeName();
  const looks = useMemo(() => ({ ...COLOURS, ...style }), [style]);
  return (
    <DismissableLayer.Branch
      className="contents"
      onMouseDown={(event) => event.preventDefault()}
      onClick={closeClicked}
    >
      <Sonner
        theme={themeName === 'dark' ? 'dark' : 'light'}
        position="top-center"
        richColors
        icons={ICONS}
        containerAriaLabel="通知"
        className={cn('toaster group pointer-events-auto', className)}
        style={looks}
        {...props}
      />
    </DismissableLayer.Branch>
  );
}
