import { signIn } from '../../../e2e/terminal';
import type { Figure } from '../measure';
import { watchPictures } from '../pictures';
import { goTo, withTerminal } from '../with-terminal';

/** A whole day of frames, late in its afternoon. */
const MARKET_TIME = '2026-03-18T14:55';

/** All futures on one chart, through the day. */
export const benchReplay = (): Promise<Figure[]> =>
  withTerminal(
    async (page) => {
      await signIn(page);
      await page.locator('[data-slot="sticky-table"]').waitFor();
      // Bubbles glide from one time to the next.
      await page.emulateMedia({ reducedMotion: 'no-preference' });
      await goTo(page, '#/gex/oi-panorama');
      const slider = page.getByRole('slider', { name: '当日帧回放' });
      await slider.waitFor();
      const measure = await watchPictures(page);
      const still = await measure('at rest', async () => {});

      await page.getByRole('button', { name: '播放' }).click();
      const played = await measure('in the replay', async () => {});

      const track = (await page.locator('[data-slot=slider]').boundingBox())!;
      const y = track.y + track.height / 2;
      await page.mouse.move(track.x + track.width / 2, y);
      await page.mouse.down();
      const dragged = await measure('while its slider is dragged', async (end) => {
        for (let step = 0; performance.now() < end; step += 1) {
          await page.mouse.move(track.x + (track.width * (1 + Math.sin(step / 30))) / 2, y);
        }
      });
      await page.mouse.up();
      return [...still, ...played, ...dragged];
    },
    { env: { QUORVANE_TARVIK_MARKET_TIME: MARKET_TIME } },
  );
