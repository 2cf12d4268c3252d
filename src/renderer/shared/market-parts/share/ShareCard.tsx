/*
 * Supplies the parts from which a share card is put together: the frame, a header with the brand,
 * a title, a footer with a QR code and a text of invitation. They hold no state and don't depend
 * on each other; a caller nests the ones it needs inside ShareCard.
 */
import { GiftIcon } from 'lucide-react';
import type { ComponentProps, ReactNode } from 'react';
import { cn } from '@/ui/cn';
import { QrCode } from './QrCode';

/** Of every share card, and at most of the bar under it. */
export const SHARE_CARD_WIDTH = 400;

/** A translucent tile on a card. */
export const SHARE_CARD_GLASS = 'border border-foreground/8 bg-foreground/6 backdrop-blur-xl';

/** The picture that is shared: light in every theme. */
export function ShareCard({ className, children, ...props }: ComponentProps<'article'>) {
  // The style comes after the spread props, so a caller's style adds to the greatest width instead
  // of replacing it, unless it sets maxWidth itself.
  return (
    <article
      {...props}
      className={cn(
        'light flex w-full flex-col gap-3 bg-card bg-radial-[120%_70%_at_50%_-10%] from-(--share-glow) to-card to-70% p-4',
        'text-foreground shadow-float',
        className,
      )}
      style={{ maxWidth: SHARE_CARD_WIDTH, ...props.style }}
    >
      {children}
    </article>
  );
}

interface HeaderProps {
  brandName: string;
  brandLogo?: string;
}

/**
 * The default logo applies only when none is passed; an empty string draws the plain mark instead.
 */
export function ShareCardHeader({ brandName, brandLogo = './quorvane_logo.svg' }: HeaderProps) {
  return (
    <header className="flex items-center gap-2">
      {brandLogo ? (
        <img src={brandLogo} alt="" width={32} height={32} draggable={false} />
      ) : (
        <svg width={32} height={32} viewBox="0 0 32 32" aria-hidden="true">
          <path d="M7 9l9 14 9-14" fill="none" stroke="currentColor" strokeWidth={3} />
        </svg>
      )}
      <span className="truncate text-lg font-medium">{brandName}</span>
    </header>
  );
}

interface TitleProps {
  variant?: 'default' | 'compact';
  title?: string;
  children: ReactNode;
}

/**
 * The compact title is cut to one line, so pass the title prop where the whole text should still
 * show on hover; the default one wraps.
 */
export const ShareCardTitle = ({ variant = 'default', title, children }: TitleProps) => (
  <h2
    title={title}
    className={cn('font-medium', variant === 'compact' ? 'truncate text-lg' : 'text-xl break-words')}
  >
    {children}
  </h2>
);

interface FooterProps {
  qrValue: string;
  qrTitle?: string;
  children?: ReactNode;
}

/**
 * The text beside the code may shrink, because the code has a fixed size in whole pixels. Without
 * a qrTitle, the code's accessible title contains the encoded value itself.
 */
export const ShareCardFooter = ({ qrValue, qrTitle, children }: FooterProps) => (
  <footer className="flex items-center justify-between gap-3">
    <div className="min-w-0 flex-1">{children}</div>
    <span className="rounded-md bg-card p-1.5">
      <QrCode value={qrValue} title={qrTitle ?? `扫码查看：${qrValue}`} />
    </span>
  </footer>
);

export const ShareCardInviteCopy = () => (
  <div className="flex items-center gap-2 text-xs">
    <GiftIcon className="size-5 text-primary-ink" aria-hidden="true" />
    <div>
      <p className="font-medium">在 Quorvane 发现更多机会</p>
      <p className="text-muted-foreground">
        扫码注册，邀请双方各得 <b className="text-primary-ink">200</b> 积分
      </p>
    </div>
  </div>
);
