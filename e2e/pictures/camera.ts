import { existsSync, mkdirSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import type { Locator, Page } from 'playwright-core';
import sharp from 'sharp';
import { applyMetrics, rest } from '../shot-steps';
import { painted } from '../terminal';

const FRAME_MS = 120;
const STEP_MS = 1500;
/** Of what lies around a part of the page. */
const MARGIN = 6;

/** The page without the window's own bars. */
export const PAGE = '[data-slot=page]';

type Subject = string | Locator;

/** Takes pictures of one window and keeps them as small files. */
export class Camera {
  readonly page: Page;
  readonly #folder: string;
  readonly #moment: number;
  #now: number;
  #size = { width: 1440, height: 900 };

  constructor(page: Page, folder: string, moment: number) {
    this.page = page;
    this.#folder = folder;
    this.#moment = moment;
    this.#now = moment;
  }

  size(width: number, height: number): Promise<void> {
    this.#size = { width, height };
    return applyMetrics(this.page, this.#size);
  }

  /** Opens a page of the app and waits until it shows the text. Its clock begins at the same moment each time. */
  async open(route: string, text: string): Promise<void> {
    this.#now = this.#moment;
    await this.page.clock.setFixedTime(this.#now);
    await this.page.evaluate((target) => {
      // An entry of its own in the window's history, as a click on a link makes it.
      const key = String(performance.now());
      history.pushState({ usr: null, key, idx: history.length }, '', `#${target}`);
      dispatchEvent(new PopStateEvent('popstate', { state: history.state }));
    }, route);
    await this.find(`text=${text}`).waitFor();
    await this.#settle();
  }

  find(subject: Subject): Locator {
    const found = typeof subject === 'string' ? this.page.locator(subject) : subject;
    return found.filter({ visible: true }).first();
  }

  async click(subject: Subject): Promise<void> {
    await this.find(subject).click();
    await this.#settle();
  }

  async press(...keys: string[]): Promise<void> {
    for (const key of keys) await this.page.keyboard.press(key);
    await this.#settle();
  }

  /** What the subjects cover together, the whole window without any. */
  async save(file: string, ...subjects: Subject[]): Promise<void> {
    await this.#settle();
    const image = sharp(await this.#shoot(await this.#boxOf(subjects)));
    if (file.endsWith('.webp')) image.webp({ quality: 80, effort: 6 });
    else image.png({ palette: true, effort: 10 });
    await this.#keep(file, await image.toBuffer());
  }

  /** A moving picture: one frame after each step, the last one stays longer. */
  async film(file: string, subjects: Subject[], steps: readonly (() => Promise<unknown>)[]): Promise<void> {
    const box = await this.#boxOf(subjects);
    const frames = [await this.#shoot(box)];
    for (const step of steps) {
      await step();
      await painted(this.page);
      frames.push(await this.#shoot(box));
    }
    const delay = frames.map((_, index) => (index === frames.length - 1 ? 2000 : FRAME_MS));
    const image = sharp(frames, { join: { animated: true } });
    if (file.endsWith('.gif')) image.gif({ delay, effort: 10, colours: 64, interFrameMaxError: 4 });
    else image.webp({ delay, quality: 70, effort: 6 });
    await this.#keep(file, await image.toBuffer());
  }

  /** Lets the page come to rest. Its clock moves in steps, long enough for every movement to end. */
  async #settle(): Promise<void> {
    this.#now += STEP_MS;
    await this.page.clock.setFixedTime(this.#now);
    await rest(this.page);
    await this.page
      .waitForFunction(() => !document.querySelector('.animate-spin, [aria-busy="true"]'), null, {
        timeout: 10_000,
      })
      .catch(() => console.warn('Something on the page is still loading.'));
    await painted(this.page);
  }

  #shoot(clip: Box | undefined): Promise<Buffer> {
    return this.page.screenshot({ ...(clip && { clip }), caret: 'hide', animations: 'disabled' });
  }

  async #boxOf(subjects: readonly Subject[]): Promise<Box | undefined> {
    if (subjects.length === 0) return undefined;
    for (const subject of subjects) await this.find(subject).scrollIntoViewIfNeeded();
    const boxes = await Promise.all(subjects.map((subject) => this.find(subject).boundingBox()));
    const edges = boxes.map((box) => {
      if (!box) throw new Error('What the picture is to show is not there.');
      return [box.x, box.y, box.x + box.width, box.y + box.height] as const;
    });
    const { width, height } = this.#size;
    const margin = subjects[0] === PAGE ? 0 : MARGIN;
    const x = Math.max(0, Math.floor(Math.min(...edges.map(([left]) => left))) - margin);
    const y = Math.max(0, Math.floor(Math.min(...edges.map(([, top]) => top))) - margin);
    const right = Math.min(width, Math.ceil(Math.max(...edges.map(([, , edge]) => edge))) + margin);
    const bottom = Math.min(height, Math.ceil(Math.max(...edges.map(([, , , edge]) => edge))) + margin);
    return { x, y, width: right - x, height: bottom - y };
  }

  /** Leaves a picture as it is that shows the same. */
  async #keep(file: string, image: Buffer): Promise<void> {
    const path = join(this.#folder, file);
    const isSame = existsSync(path) && (await looksAlike(path, image));
    if (!isSame) {
      mkdirSync(dirname(path), { recursive: true });
      writeFileSync(path, image);
    }
    console.log(file, isSame ? '(unchanged)' : '');
  }
}

interface Box {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/** Of a second that has passed, or the rim of a curve. */
const FEW_PIXELS = 250;

async function looksAlike(...images: [string, Buffer]): Promise<boolean> {
  const [before, after] = await Promise.all(
    images.map((image) => sharp(image, { animated: true }).removeAlpha().raw().toBuffer()),
  );
  if (before!.length !== after!.length) return false;
  let changed = 0;
  for (let at = 0; at < after!.length; at += 3) {
    const difference = [0, 1, 2].reduce(
      (sum, part) => sum + Math.abs(after![at + part]! - before![at + part]!),
      0,
    );
    if (difference > 40) changed += 1;
  }
  return changed <= FEW_PIXELS;
}
