import { mkdir, readFile, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { ServiceFailure } from '../failure';

const LARGEST_PICTURE = 5 * 1024 * 1024;
const ENDINGS: Record<string, string> = {
  'image/png': 'png',
  'image/jpeg': 'jpg',
  'image/webp': 'webp',
  'image/gif': 'gif',
  'image/avif': 'avif',
};
const NAME = /^\d+-\d+\.(png|jpg|webp|gif|avif)$/;

/** The pictures of users, served below "/avatars/". */
export class AvatarFolder {
  readonly #folder: string;

  constructor(folder: string) {
    this.#folder = folder;
  }

  async save(userId: number, picture: Blob): Promise<string> {
    const ending = ENDINGS[picture.type];
    if (!ending) throw new ServiceFailure(400, '请上传图片文件');
    if (picture.size > LARGEST_PICTURE) throw new ServiceFailure(400, '图片大小不能超过 5MB');
    const name = `${userId}-${Date.now()}.${ending}`;
    await mkdir(this.#folder, { recursive: true });
    await writeFile(join(this.#folder, name), new Uint8Array(await picture.arrayBuffer()));
    return name;
  }

  async read(name: string): Promise<{ type: string; content: Buffer } | undefined> {
    if (!NAME.test(name)) return undefined;
    const type = Object.keys(ENDINGS).find((key) => name.endsWith(`.${ENDINGS[key]}`)) ?? '';
    const content = await readFile(join(this.#folder, name)).catch(() => undefined);
    return content && { type, content };
  }

  remove(name: string): Promise<void> {
    return NAME.test(name) ? rm(join(this.#folder, name), { force: true }) : Promise.resolve();
  }

  address(name: string, origin: string): string {
    return name && `${origin}/avatars/${name}`;
  }

  /** The picture that an address of ours names; any other address is not kept. */
  nameOf(address: string): string {
    const name = address.split('/').at(-1) ?? '';
    return NAME.test(name) ? name : '';
  }
}
