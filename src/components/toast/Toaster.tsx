import { CircleCheckIcon, InfoIcon, OctagonXIcon, TriangleAlertIcon } from 'lucide-react';
import { type CSSProperties, useMemo } from 'react';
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

/** Where notices appear; see `toast` for showing one. */
export function Toaster({ className, style, ...props }: ToasterProps) {
  const themeName = useThemeName();
  const looks = useMemo(() => ({ ...COLOURS, ...style }), [style]);
  return (
    <Sonner
      theme={themeName === 'dark' ? 'dark' : 'light'}
      position="top-center"
      richColors
      icons={ICONS}
      containerAriaLabel="通知"
      className={cn('toaster group', className)}
      style={looks}
      {...props}
    />
  );
}
