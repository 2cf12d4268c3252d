import { useSyncExternalStore } from 'react';
import type { ValueSource } from '../../../shared/candles/values/value-source';
import type { Endpoint } from './endpoints';

/** A dot at the end of a line. It flares up whenever the line has moved on. */
export function EndpointMarker({ source }: { source: ValueSource<Endpoint | null> }) {
  const end = useSyncExternalStore(source.subscribe, source.getSnapshot);
  if (!end) return null;
  const { signature, color, x, y } = end;
  return (
    <span aria-hidden="true" className="absolute" style={{ left: x, top: y, color }}>
      <span className="absolute size-1.5 -translate-1/2 rounded-full bg-current" />
      <span
        key={signature}
        className="absolute size-3 -translate-1/2 animate-fade-out rounded-full bg-current"
      />
    </span>
  );
}
