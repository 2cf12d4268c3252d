import type { Locator, Page } from 'playwright-core';
import { type Terminal, until } from './terminal';

/** Reads the letters off the picture, which the local service draws as text. */
export async function readCaptcha(place: Page | Locator): Promise<string> {
  // The button has this name while no other picture is on its way.
  await place.getByRole('button', { name: '刷新验证码', exact: true }).waitFor();
  const picture = (await place.getByAltText('验证码').getAttribute('src')) ?? '';
  const drawing = Buffer.from(picture.split(',')[1] ?? '', 'base64').toString();
  return [...drawing.matchAll(/>(\w)<\/text>/g)].map(([, letter]) => letter).join('');
}

/** The code of the SMS that the local service printed for the phone. */
export const smsCode = (terminal: Terminal, phone: string, scene: string): Promise<string> =>
  until(() =>
    terminal.output
      .map((line) => line.match(`^SMS to ${phone} \\(${scene}\\): (\\d+)`)?.[1])
      .findLast((code) => code !== undefined),
  );

export const anotherCode = (code: string): string => (code === '000000' ? '000001' : '000000');
