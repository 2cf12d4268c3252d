/*
 * Shows a dialog with a code to scan, a mail link or both, and a notice when there is neither. The
 * caller owns the open state: the dialog only asks for a change through `onOpenChange` and follows
 * `open`.
 */
import { MailIcon } from 'lucide-react';
import { Button } from '@/ui/Button';
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '@/ui/Dialog';
import { QUORVANE_CONTACT } from '../window/contact';

type ContactDialogProps = {
  open: boolean;
  onOpenChange: (open: boolean) => void;
  description: string;
  /** Of the code to be scanned, in pixels. */
  pictureSize: number;
  /**
   * Replaces the default contact as a whole; the two are not merged. A given contact with a mail
   * address but an empty `qrCodeUrl` shows the mail link alone.
   */
  contact?: typeof QUORVANE_CONTACT;
};

/** How to reach the people behind the product. */
export function ContactDialog(props: ContactDialogProps) {
  const { open, onOpenChange, description, pictureSize, contact = QUORVANE_CONTACT } = props;
  // Each field is tested for truth below, so an empty text hides its part just as a missing one
  // does, and the notice appears only when both are empty.
  const { qrCodeUrl, email } = contact;
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="max-h-[85%]">
        <DialogHeader>
          <DialogTitle>联系我们</DialogTitle>
          <DialogDescription>{description}</DialogDescription>
        </DialogHeader>
        <div className="flex flex-col items-center gap-4">
          {qrCodeUrl && (
            <img
              src={qrCodeUrl}
              alt="Quorvane 联系二维码"
              width={pictureSize}
              height={pictureSize}
              // Scanners want dark on white, whatever the theme.
              className="rounded-md bg-on-fill p-2"
            />
          )}
          {email && (
            <Button asChild variant="outline" className="w-full">
              <a href={`mailto:${email}`}>
                <MailIcon />
                {email}
              </a>
            </Button>
          )}
          {!qrCodeUrl && !email && (
            <p className="w-full rounded-md border border-dashed py-8 text-center text-muted-foreground">
              暂未提供联系方式
            </p>
          )}
        </div>
      </DialogContent>
    </Dialog>
  );
}
