import { MessageSquareIcon } from 'lucide-react';
import { type ComponentProps, type ReactNode, useState } from 'react';
import { Button } from '@/ui/Button';
import { cn } from '@/ui/cn';
import { QUORVANE_CONTACT } from '../window/contact';
import { ContactDialog } from './ContactDialog';

interface FeedbackButtonProps extends Pick<ComponentProps<typeof Button>, 'variant' | 'size' | 'className'> {
  brandConfig: { readonly email: string };
  qrCodeUrl?: string;
  onOpenChange?: (open: boolean) => void;
  showIcon?: boolean;
  /** In place of the button. */
  children?: ReactNode;
}

/** Opens the ways to reach the people behind the product. */
export function FeedbackButton(props: FeedbackButtonProps) {
  const { brandConfig, qrCodeUrl = QUORVANE_CONTACT.qrCodeUrl, onOpenChange, showIcon = true } = props;
  const { variant = 'secondary', size = 'sm', className, children } = props;
  const [open, setOpen] = useState(false);
  const changeOpen = (next: boolean) => {
    setOpen(next);
    onOpenChange?.(next);
  };
  return (
    <>
      {children ? (
        // biome-ignore lint/a11y/noStaticElementInteractions: what it holds takes focus and keys
        // biome-ignore lint/a11y/useKeyWithClickEvents: a key on a button inside is a click, too
        <span className={className} onClick={() => changeOpen(true)}>
          {children}
        </span>
      ) : (
        <Button
          variant={variant}
          size={size}
          className={cn('rounded-full', className)}
          onClick={() => changeOpen(true)}
        >
          {showIcon && <MessageSquareIcon />}
          联系我们
        </Button>
      )}
      <ContactDialog
        open={open}
        onOpenChange={changeOpen}
        description="扫码联系我们：合作咨询可直接对接，问题反馈将优先跟进，或加入用户群还能获取产品动态与实用技巧。"
        pictureSize={260}
        contact={{ email: brandConfig.email, qrCodeUrl }}
      />
    </>
  );
}
