import type { AuthFailureDialogCopy } from '../../../ground/session/unauthorized';

/** Says why the user finds himself on the login page. */
export const EndedSessionNotice = ({ title, description }: AuthFailureDialogCopy) => (
  <div role="status" className="mb-2.5 rounded-md border border-warning/40 bg-warning/10 px-2.5 py-1.5">
    <p className="font-medium">{title}</p>
    <p className="text-2xs text-muted-foreground">{description}</p>
  </div>
);
