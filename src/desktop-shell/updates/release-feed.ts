import { createPublicKey, verify } from 'node:crypto';
import { z } from 'zod';

const VERSION = /^\d+\.\d+\.\d+$/;

/** What the feed answers: one release with its package. */
const releaseSchema = z.object({
  version: z.string().regex(VERSION),
  releaseNotes: z.unknown().optional(),
  forceUpdate: z.unknown().optional(),
  package: z.object({
    /** Relative addresses start at the feed. */
    url: z.string(),
    size: z.number().int().positive(),
    sha512: z.string().regex(/^[0-9a-f]{128}$/),
    /** Base64 of the Ed25519 signature of `signedText`. */
    signature: z.string(),
  }),
});

export type Release = z.infer<typeof releaseSchema>;

export async function readFeed(feed: string, signal: AbortSignal): Promise<Release> {
  const response = await fetch(feed, { signal, headers: { Accept: 'application/json' } });
  if (!response.ok) throw new Error(`The update feed answered with status ${response.status}`);
  const found = releaseSchema.safeParse(await response.json());
  if (!found.success) throw new Error('The update feed does not describe a release');
  return found.data;
}

/** The version is signed too: an old package cannot come back under a new number. */
export const signedText = (version: string, sha512: string) => `quorvane-tarvik ${version} sha512 ${sha512}`;

/** `publicKey` is the Base64 text of an Ed25519 key in its SPKI form. */
export function isSigned({ version, package: { sha512, signature } }: Release, publicKey: string): boolean {
  try {
    const key = createPublicKey({ key: Buffer.from(publicKey, 'base64'), format: 'der', type: 'spki' });
    if (key.asymmetricKeyType !== 'ed25519') return false;
    return verify(null, Buffer.from(signedText(version, sha512)), key, Buffer.from(signature, 'base64'));
  } catch {
    return false;
  }
}
