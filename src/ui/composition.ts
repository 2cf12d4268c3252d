/**
 * Whether a key press belongs to an input method that is still composing: Enter then picks a candidate and
 * Escape discards it, and neither is meant for us. 229 is how browsers mark the keys they only report late.
 */
export function isComposing(event: {
  isComposing?: boolean;
  keyCode?: number;
  nativeEvent?: unknown;
}): boolean {
  const native = (event.nativeEvent ?? event) as { isComposing?: boolean; keyCode?: number };
  return native.isComposing === true || native.keyCode === 229;
}

/** An Escape handler for floating layers that leaves the layer open when the key only ends a composition. */
export function escapeUnlessComposing(handler?: (event: KeyboardEvent) => void) {
  return (event: KeyboardEvent) => {
    if (isComposing(event)) event.preventDefault();
    else handler?.(event);
  };
}
