const PRELOAD_TIMEOUT_MS = 1500;

/** Waits until a picture can be shown, so that it replaces its preview without a gap. Never fails. */
export function preloadImage(address: string): Promise<void> {
  return new Promise((resolve) => {
    const image = new Image();
    const timer = setTimeout(resolve, PRELOAD_TIMEOUT_MS);
    image.onload = image.onerror = () => {
      clearTimeout(timer);
      resolve();
    };
    image.src = address;
  });
}
