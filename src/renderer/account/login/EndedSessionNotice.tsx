import { useEndedSession } from '../session/ended-session';

/** Says why the user finds himself on the login page. */
export function EndedSessionNotice() {
  const reason = useEndedSession((state) => state.reason);
  if (!reason) return null;
  return (
    <div role="status" className="mb-2.5 rounded-md border border-warning/40 bg-warning/10 px-2.5 py-1.5">
      <p className="font-medium">{reason.title}</p>
      <p className="text-2xs text-muted-foreground">{reason.description}</p>
    </div>
  );
}
