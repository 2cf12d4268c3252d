import { useEffect, useState } from 'react';

/** Aborted when the component goes: what still runs for it then has nobody to tell. */
export function useLifetime(): AbortSignal {
  const [life] = useState(() => new AbortController());
  useEffect(() => () => life.abort(), [life]);
  return life.signal;
}
