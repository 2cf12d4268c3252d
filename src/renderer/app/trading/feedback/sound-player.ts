import { SerialSoundQueue } from './serial-sound-queue';

/** A cancelled order makes no sound: the notice will do. */
const CTP_SOUND_SOURCES = {
  orderSubmitted: 'sounds/orderSubmitted.mp3',
  orderPartiallyFilled: 'sounds/orderPartiallyFilled.mp3',
  orderFilled: 'sounds/orderFilled.mp3',
  orderRejected: 'sounds/orderRejected.mp3',
  newAlertNotification: 'sounds/newAlertNotification.mp3',
  login: 'sounds/login.mp3',
} as const;

const MAX_SOUND_PLAYBACK_MS = 5000;

class CtpSoundPlayer {
  readonly #elements = new Map<string, HTMLAudioElement>();
  readonly #queue = new SerialSoundQueue((name: string) => this.playNow(name));

  /** Loads the sounds, so that the first one is heard at its moment. */
  prepare(): void {
    if (typeof Audio === 'undefined') return;
    for (const [name, source] of Object.entries(CTP_SOUND_SOURCES)) {
      if (this.#elements.has(name)) continue;
      const element = new Audio(source);
      element.preload = 'auto';
      this.#elements.set(name, element);
    }
  }

  play(name: string): void {
    void this.#queue.enqueue(name);
  }

  /** Completes when the sound is over, cannot be played or takes too long. */
  playNow(name: string): Promise<void> {
    const element = this.#elements.get(name);
    if (!element) return Promise.resolve();
    return new Promise((resolve) => {
      const listening = new AbortController();
      const finish = () => {
        listening.abort();
        clearTimeout(guard);
        resolve();
      };
      const guard = setTimeout(finish, MAX_SOUND_PLAYBACK_MS);
      for (const event of ['ended', 'error']) {
        element.addEventListener(event, finish, { signal: listening.signal });
      }
      element.currentTime = 0;
      element.play().catch(finish);
    });
  }
}

/** The window's only one. */
export const ctpSoundPlayer = new CtpSoundPlayer();
