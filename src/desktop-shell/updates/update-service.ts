import { createHash } from 'node:crypto';
import { createWriteStream } from 'node:fs';
import { mkdir, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { Readable, Transform } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import { Emitter } from '../emitter';
import type { ReleaseInfo, UpdateEvents, UpdateService } from '../types';
import { hasFailed, installVersion, removeOldVersions } from './installed-versions';
import type { Release } from './release-feed';
import { isNewer } from './version-order';

export interface UpdateServiceOptions {
  readonly userData: string;
  readonly appVersion: string;
  /** Address of the release feed; without one there are no updates. */
  readonly feed: string | undefined;
  /** The only signatures that are accepted are those of this key. */
  readonly publicKey: string | undefined;
  /** Asks the app to quit and to start again. */
  readonly restart: () => void;
}

export interface InstallingUpdateService extends UpdateService {
  /** For the app's exit: installs what has been downloaded. Never fails. */
  installDownloaded(): Promise<void>;
}

/** Comes with the first check: the app's first window does not wait for it. */
const releaseFeed = () => import('./release-feed');

const FEED_TIME_MS = 20_000;
const PROGRESS_STEP_MS = 100;

export function createUpdateService(options: UpdateServiceOptions): InstallingUpdateService {
  const cacheDir = join(options.userData, 'updates');
  const pendingDir = join(cacheDir, 'pending');
  let log: Parameters<UpdateService['setLogger']>[0] = () => {};
  const events = new Emitter<UpdateEvents>((error) => log('error', error));
  let release: Release | null = null;
  let running: AbortController | null = null;
  /** The release whose package waits in the pending folder, checked. */
  let downloaded: Release | null = null;
  let installing: Promise<void> | null = null;

  const packagePath = ({ version }: Release) => join(pendingDir, `quorvane-tarvik-${version}.zip`);

  function infoOf({ version, releaseNotes, forceUpdate }: Release): ReleaseInfo {
    return { version, releaseNotes, forceUpdate };
  }

  async function fetchPackage(wanted: Release, signal: AbortSignal): Promise<void> {
    const { url, size, sha512 } = wanted.package;
    const { isSigned } = await releaseFeed();
    if (!options.publicKey || !isSigned(wanted, options.publicKey)) {
      throw new Error(`新版本 ${wanted.version} 的签名无效，没有安装`);
    }
    const response = await fetch(new URL(url, options.feed), { signal });
    if (!response.ok || !response.body) {
      throw new Error(`新版本下载失败 (${response.status})`);
    }
    await rm(pendingDir, { recursive: true, force: true });
    await mkdir(pendingDir, { recursive: true });
    const hash = createHash('sha512');
    const part = `${packagePath(wanted)}.part`;
    await pipeline(
      Readable.fromWeb(response.body as Parameters<typeof Readable.fromWeb>[0]),
      meter(size, (chunk) => hash.update(chunk)),
      createWriteStream(part),
      { signal },
    );
    if (hash.digest('hex') !== sha512) throw new Error(`新版本 ${wanted.version} 的安装包已损坏，没有安装`);
    await rename(part, packagePath(wanted));
    const info = { fileName: `quorvane-tarvik-${wanted.version}.zip`, version: wanted.version };
    await writeFile(join(pendingDir, 'update-info.json'), JSON.stringify(info));
  }

  /** Passes the package on, tells how far it is, and stops one that is longer than announced. */
  function meter(total: number, onChunk: (chunk: Buffer) => void): Transform {
    let transferred = 0;
    let toldAt = 0;
    return new Transform({
      transform(chunk: Buffer, _encoding, done) {
        transferred += chunk.length;
        if (transferred > total) return done(new Error('安装包的大小与说明不符，没有安装'));
        onChunk(chunk);
        if (transferred === total || Date.now() - toldAt >= PROGRESS_STEP_MS) {
          toldAt = Date.now();
          events.emit('progress', { percent: (transferred / total) * 100, transferred, total });
        }
        done(null, chunk);
      },
    });
  }

  /** Asked for again, or by the app's exit, while it is under way: there is one installation for all. */
  function install(): Promise<void> {
    installing ??= installPackage().finally(() => {
      installing = null;
    });
    return installing;
  }

  async function installPackage(): Promise<void> {
    if (!downloaded) throw new Error('No update has been downloaded');
    const archive = await readFile(packagePath(downloaded));
    // The file has lain in the user's folder since its first check.
    const digest = createHash('sha512').update(archive).digest('hex');
    if (digest !== downloaded.package.sha512) throw new Error('下载的安装包已被改动，没有安装');
    await installVersion(options.userData, downloaded.version, archive);
    log('info', `Installed version ${downloaded.version}`);
    downloaded = null;
    await rm(pendingDir, { recursive: true, force: true });
    await removeOldVersions(options.userData, options.appVersion);
  }

  return {
    cacheDir,
    pendingDir,
    setLogger(logger) {
      log = logger;
    },
    on: (event, listener) => events.on(event, listener),

    async check() {
      if (!options.feed) return { available: false, version: null };
      const { readFeed } = await releaseFeed();
      const found = await readFeed(options.feed, AbortSignal.timeout(FEED_TIME_MS));
      log('debug', `The feed offers version ${found.version}`);
      const isWanted =
        isNewer(found.version, options.appVersion) && !hasFailed(options.userData, found.version);
      release = isWanted ? found : null;
      return release
        ? { available: true, release: infoOf(release) }
        : { available: false, version: found.version };
    },

    async download() {
      if (!release) throw new Error('No update information available');
      if (running) throw new Error('A download is under way');
      const wanted = release;
      const control = new AbortController();
      running = control;
      downloaded = null;
      try {
        await fetchPackage(wanted, control.signal);
        downloaded = wanted;
      } catch (error) {
        await rm(pendingDir, { recursive: true, force: true });
        if (control.signal.aborted) events.emit('cancelled');
        else events.emit('error', error as Error);
        throw error;
      } finally {
        running = null;
      }
      events.emit('downloaded', infoOf(wanted));
    },

    cancel: () => running?.abort(),

    quitAndInstall() {
      install().then(options.restart, (error: Error) => events.emit('error', error));
    },

    async installDownloaded() {
      if (downloaded) await install().catch((error: unknown) => log('error', error));
    },
  };
}
