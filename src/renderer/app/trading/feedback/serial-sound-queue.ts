const SOUND_GAP_MS = 100;
/** What comes later is dropped: sounds that lag behind the market mislead. */
const MAX_QUEUED_SOUNDS = 10;

const delay = (milliseconds: number) => new Promise<void>((resolve) => setTimeout(resolve, milliseconds));

/** Plays one sound after another, in the order in which they were asked for. */
export class SerialSoundQueue<Sound> {
  readonly #play: (sound: Sound) => Promise<void>;
  #tail: Promise<void> = Promise.resolve();
  #pendingCount = 0;

  constructor(play: (sound: Sound) => Promise<void>) {
    this.#play = play;
  }

  /** Completes when the sound is over. */
  enqueue(sound: Sound): Promise<void> {
    if (this.#pendingCount >= MAX_QUEUED_SOUNDS) return Promise.resolve();
    this.#pendingCount += 1;
    const playback = this.#tail.then(() => this.#play(sound)).catch(() => {});
    this.#tail = playback
      .then(() => delay(SOUND_GAP_MS))
      .then(() => {
        this.#pendingCount -= 1;
      });
    return playback;
  }
}
