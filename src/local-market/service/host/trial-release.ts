import {
  createHash,
  createPrivateKey,
  createPublicKey,
  generateKeyPairSync,
  randomBytes,
  sign,
} from 'node:crypto';
import { strToU8, zipSync } from 'fflate';
// Not from the folder's index, which loads the whole shell.
import { type Release, signedText } from '@/desktop-shell/updates/release-feed';
import { version as ownVersion } from '../../../../package.json';

export interface TrialOptions {
  /** The version to offer; the running one when there is no update. */
  version?: string;
  isForced?: boolean;
  /** Base64 of the PKCS #8 form; made when absent. */
  signingKey?: string | undefined;
}

/** Enough for the download to be seen. */
const PADDING = 12 * 1024 * 1024;

/**
 * What the trial version does when it is started: it makes room for the version that installed it, and has that
 * one started again. A forced one would be installed anew at once: it passes for broken, and is not fetched again.
 */
const programOf = (isForced: boolean) => `
import { rmSync } from 'node:fs';
console.log('The trial update was installed and started. The former version comes back.');
if (${isForced}) process.exit(1);
rmSync(new URL('../../../current.json', import.meta.url), { force: true });
process.exit(Number(process.env.QUORVANE_TARVIK_RELAUNCH_STATUS ?? 0));
`;

const NOTES = '试用更新：用来体验下载和安装。安装后会自动回到原来的版本。';

/** A release feed for trying out updates, with a key and a package of its own. */
export class TrialRelease {
  readonly publicKey: string;
  readonly #release: Release;
  readonly #archive: Uint8Array;

  constructor({ version = ownVersion, isForced = false, signingKey }: TrialOptions = {}) {
    const privateKey = signingKey
      ? createPrivateKey({ key: Buffer.from(signingKey, 'base64'), format: 'der', type: 'pkcs8' })
      : generateKeyPairSync('ed25519').privateKey;
    this.publicKey = createPublicKey(privateKey).export({ format: 'der', type: 'spki' }).toString('base64');
    const padding = version === ownVersion ? new Uint8Array() : randomBytes(PADDING);
    this.#archive = zipSync(
      {
        dist: {
          node: { 'main.js': strToU8(programOf(isForced)), 'package.json': strToU8('{"type":"module"}') },
        },
        padding,
      },
      { level: 0 },
    );
    const sha512 = createHash('sha512').update(this.#archive).digest('hex');
    const signature = sign(null, Buffer.from(signedText(version, sha512)), privateKey);
    this.#release = {
      version,
      releaseNotes: NOTES,
      forceUpdate: isForced,
      package: {
        url: 'trial.zip',
        size: this.#archive.length,
        sha512,
        signature: signature.toString('base64'),
      },
    };
  }

  read(name: string): { type: string; content: Buffer } | undefined {
    if (name === 'latest.json') {
      return { type: 'application/json', content: Buffer.from(JSON.stringify(this.#release)) };
    }
    if (name === 'trial.zip') return { type: 'application/zip', content: Buffer.from(this.#archive) };
    return undefined;
  }
}
