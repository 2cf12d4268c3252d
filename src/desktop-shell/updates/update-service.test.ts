import { createHash, generateKeyPairSync, sign } from 'node:crypto';
import { existsSync, mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { strToU8, zipSync } from 'fflate';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { UpdateEvents } from '../types';
import { signedText } from './release-feed';
import { createUpdateService } from './update-service';

const keys = generateKeyPairSync('ed25519');
const publicKey = keys.publicKey.export({ format: 'der', type: 'spki' }).toString('base64');
const sha512 = (bytes: Uint8Array) => createHash('sha512').update(bytes).digest('hex');
const signatureOf = (version: string, digest: string, key = keys.privateKey) =>
  sign(null, Buffer.from(signedText(version, digest)), key).toString('base64');

const good = zipSync({ dist: { node: { 'main.js': strToU8('console.log(2)') } } });

let server: Server;
let userData: string;
/** What the server gives out. */
let offer: { feed: object; bytes: Uint8Array };

function release(version = '1.2.0', bytes = good) {
  const digest = sha512(bytes);
  return {
    version,
    forceUpdate: true,
    package: {
      url: 'package.zip',
      size: bytes.length,
      sha512: digest,
      signature: signatureOf(version, digest),
    },
  };
}

function createService(restart = () => {}) {
  const { port } = server.address() as AddressInfo;
  const feed = `http://127.0.0.1:${port}/releases/latest.json`;
  const service = createUpdateService({ userData, appVersion: '1.1.9', feed, publicKey, restart });
  const told: (keyof UpdateEvents)[] = [];
  for (const event of ['progress', 'downloaded', 'cancelled', 'error'] as const) {
    service.on(event, () => told.push(event));
  }
  return { service, told };
}

const installed = () => {
  const path = join(userData, 'versions', 'current.json');
  return existsSync(path) ? JSON.parse(readFileSync(path, 'utf8')).version : null;
};

beforeEach(async () => {
  userData = mkdtempSync(join(tmpdir(), 'updates-'));
  offer = { feed: release(), bytes: good };
  server = createServer((request, response) => {
    response.end(request.url === '/releases/latest.json' ? JSON.stringify(offer.feed) : offer.bytes);
  });
  await new Promise<void>((done) => server.listen(0, '127.0.0.1', done));
});

afterEach(() => {
  server.closeAllConnections();
  server.close();
  rmSync(userData, { recursive: true, force: true });
});

describe('the update service', () => {
  it('downloads a newer release and installs it when the app exits', async () => {
    const { service, told } = createService();
    expect(await service.check()).toEqual({
      available: true,
      release: { version: '1.2.0', releaseNotes: undefined, forceUpdate: true },
    });
    await service.download();
    expect(told).toEqual(['progress', 'downloaded']);
    expect(installed()).toBeNull();
    await service.installDownloaded();
    expect(installed()).toBe('1.2.0');
    expect(readFileSync(join(userData, 'versions/1.2.0/dist/node/main.js'), 'utf8')).toBe('console.log(2)');
    expect(existsSync(service.pendingDir)).toBe(false);
  });

  it('restarts once the new version is in place', async () => {
    const restart = vi.fn(() => expect(installed()).toBe('1.2.0'));
    const { service } = createService(restart);
    await service.check();
    await service.download();
    service.quitAndInstall();
    await vi.waitFor(() => expect(restart).toHaveBeenCalledOnce());
  });

  it('installs once when the app exits in the middle of an installation', async () => {
    const { service } = createService();
    await service.check();
    await service.download();
    const log = vi.fn();
    service.setLogger(log);
    service.quitAndInstall();
    await service.installDownloaded();
    expect(log.mock.calls).toEqual([['info', 'Installed version 1.2.0']]);
  });

  it.each(['1.1.9', '1.1.10'])('compares the running 1.1.9 with %s as numbers', async (version) => {
    offer.feed = release(version);
    const { service } = createService();
    expect(await service.check()).toMatchObject({ available: version === '1.1.10' });
  });

  const stranger = generateKeyPairSync('ed25519').privateKey;
  const changed = Uint8Array.from(good).fill(0, 40, 44);
  const escaping = zipSync({ '../../escaped.js': strToU8('x'), 'dist/node/main.js': strToU8('x') });
  it.each<[string, () => { feed: object; bytes: Uint8Array }]>([
    ['changed bytes', () => ({ feed: release(), bytes: changed })],
    ['more bytes than announced', () => ({ feed: release(), bytes: Buffer.concat([good, good]) })],
    [
      'a foreign signature',
      () => {
        const feed = release();
        feed.package.signature = signatureOf(feed.version, feed.package.sha512, stranger);
        return { feed, bytes: good };
      },
    ],
    ['an old package under a new number', () => ({ feed: { ...release(), version: '9.0.0' }, bytes: good })],
  ])('refuses %s, and the old version goes on', async (_, offered) => {
    offer = offered();
    const { service, told } = createService();
    await service.check();
    await expect(service.download()).rejects.toThrow();
    expect(told.filter((event) => event !== 'progress')).toEqual(['error']);
    await service.installDownloaded();
    expect(installed()).toBeNull();
    expect(existsSync(service.pendingDir)).toBe(false);
  });

  it('lets no package write outside its folder', async () => {
    offer = { feed: release('1.2.0', escaping), bytes: escaping };
    const { service, told } = createService();
    await service.check();
    await service.download();
    service.quitAndInstall();
    await vi.waitFor(() => expect(told.at(-1)).toBe('error'));
    expect(installed()).toBeNull();
    expect(readdirSync(userData)).not.toContain('escaped.js');
  });

  it('ends a download that the user cancels', async () => {
    server.removeAllListeners('request');
    server.on('request', (request, response) => {
      if (request.url === '/releases/latest.json') response.end(JSON.stringify(offer.feed));
      else response.write(good.subarray(0, 20));
    });
    const { service, told } = createService();
    await service.check();
    service.on('progress', () => service.cancel());
    await expect(service.download()).rejects.toThrow();
    expect(told).toEqual(['progress', 'cancelled']);
  });
});
