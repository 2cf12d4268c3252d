let lastStamp = 0;
let sequence = 0;

/** An id that never repeats in this process and never goes back in time, whatever the clock does. */
export function generateClientOrderId(prefix = 'web'): string {
  const stamp = Math.max(Date.now(), lastStamp);
  if (stamp === lastStamp) {
    sequence += 1;
  } else {
    lastStamp = stamp;
    sequence = 1;
  }
  return `${prefix}-${stamp}-${sequence}`;
}

export function generateSubmissionClientOrderId(): string {
  return crypto.randomUUID();
}
