import { useEffect, useEffectEvent, useState } from 'react';
import { Button } from '@/ui/Button';
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@/ui/Dialog';
import { aboveModals } from '@/ui/surface';
import { isPathWithin } from '../../../ground/navigation/paths';
import {
  type AuthFailureDialogCopy,
  getAuthFailureDialogCopy,
  registerUnauthorizedHandler,
  type UnauthorizedHandler,
} from '../../../ground/session/unauthorized';

interface ClientUnauthorizedDialogProps {
  pathname: string;
  loginPath: string;
  clearAuthSession: () => void;
  isAuthGuardActive: () => boolean;
  /** Told the route on which a refused request was let pass. */
  onGuardIgnored?: (pathname: string) => void;
  onRelogin: () => void;
}

/** Says that the sign-in no longer holds. There is one way on: to sign in again. */
export function ClientUnauthorizedDialog({
  pathname,
  loginPath,
  clearAuthSession,
  isAuthGuardActive,
  onGuardIgnored,
  onRelogin,
}: ClientUnauthorizedDialogProps) {
  const [open, setOpen] = useState(false);
  const [copy, setCopy] = useState<AuthFailureDialogCopy>(() => getAuthFailureDialogCopy(null));
  const onLoginRoute = isPathWithin(pathname, loginPath);

  const onUnauthorized = useEffectEvent<UnauthorizedHandler>((reason, payload) => {
    if (isAuthGuardActive()) {
      onGuardIgnored?.(pathname);
    } else if (!onLoginRoute) {
      setCopy(getAuthFailureDialogCopy(reason, payload));
      setOpen(true);
    }
  });
  useEffect(() => registerUnauthorizedHandler((reason, payload) => onUnauthorized(reason, payload)), []);

  useEffect(() => {
    if (onLoginRoute) setOpen(false);
  }, [onLoginRoute]);

  const relogin = () => {
    setOpen(false);
    clearAuthSession();
    onRelogin();
  };

  // Without a change handler neither the Escape key nor a click outside closes it.
  return (
    <Dialog open={open}>
      <DialogContent showCloseButton={false} className={aboveModals} overlayClassName={aboveModals}>
        <DialogHeader className="pr-0">
          <DialogTitle>{copy.title}</DialogTitle>
          <DialogDescription>{copy.description}</DialogDescription>
        </DialogHeader>
        <DialogFooter>
          <Button size="sm" onClick={relogin}>
            重新登录
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  );
}
