const SOUND_URL = 'video/login.mp3';
const READY_TIMEOUT_MS = 2_000;

/** Loaded or loading, not yet played. */
let cached: HTMLAudioElement | null = null;
/** Started last and not over. */
let playing: HTMLAudioElement | null = null;
let preloading: Promise<HTMLAudioElement> | null = null;

function createSound(): HTMLAudioElement {
  const element = new Audio(SOUND_URL);
  element.preload = 'auto';
  return element;
}

/** Resolves once the sound can play, has failed or takes too long: a sound never holds anybody up. */
export function whenPlayable(element: HTMLAudioElement): Promise<HTMLAudioElement> {
  if (element.readyState >= HTMLMediaElement.HAVE_FUTURE_DATA) return Promise.resolve(element);
  return new Promise((resolve) => {
    const listening = new AbortController();
    const settle = () => {
      listening.abort();
      clearTimeout(timeout);
      resolve(element);
    };
    const timeout = setTimeout(settle, READY_TIMEOUT_MS);
    for (const event of ['canplay', 'canplaythrough', 'error']) {
      element.addEventListener(event, settle, { signal: listening.signal });
    }
  });
}

export function preloadLoginTransitionAudio(): Promise<HTMLAudioElement> {
  if (playing && !playing.ended) return Promise.resolve(playing);
  if (preloading) return preloading;
  cached ??= createSound();
  if (cached.readyState === HTMLMediaElement.HAVE_NOTHING) cached.load();
  preloading = whenPlayable(cached).finally(() => {
    preloading = null;
  });
  return preloading;
}

/** Starts the sound, from its beginning when it is still playing. */
export function playLoginTransitionAudio(): HTMLAudioElement {
  const element = playing && !playing.ended ? playing : (cached ?? createSound());
  cached = null;
  playing = element;
  const release = () => {
    if (playing === element) playing = null;
  };
  try {
    element.currentTime = 0;
  } catch {
    // It then goes on from where it is.
  }
  element.addEventListener('ended', release, { once: true });
  element.addEventListener('error', release, { once: true });
  element.play().catch(release);
  return element;
}
