import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { type GatewayAddress, readGatewayAddress } from '@/local-market/control/gateway-address';
import { desk, openDesks, widget } from '../../../e2e/own-desks';
import { type Terminal, until } from '../../../e2e/terminal';
import { withBenchPage } from '../bench-page';
import { type Figure, median } from '../measure';
import { withTerminal } from '../with-terminal';
import type { LadderBench } from './page/main';
import { openRelay } from './relay';

declare const bench: LadderBench;

/** All levels and the last price change in every frame. */
export const benchDrawing = (): Promise<Figure> =>
  withBenchPage(
    'ladder',
    async (page) => {
      const taken = await page.evaluate(() => bench.draw(300));
      return { name: 'Draw the ladder with all levels changed', value: median(taken), unit: 'ms' };
    },
    'canvas',
  );

const CONTRACT = 'rb2610';
const SETTINGS = { selectedInstrumentId: CONTRACT, skipOrderConfirm: true, instrumentLinkEnabled: false };
const LADDER = desk('ladder', widget('ladderOrder', [0, 0, 6, 20], SETTINGS));
const ROUNDS = 25;
/** As long as a hand holds the button. */
const PRESS_MS = 80;

/** When the browser got the next click, on the clock of the machine. */
const nextClick = (page: Page) =>
  page.evaluate(
    () =>
      new Promise<number>((resolve) => {
        const tell = ({ timeStamp }: Event) => resolve(performance.timeOrigin + timeStamp);
        addEventListener('click', tell, { capture: true, once: true });
      }),
  );

/** The gateway starts behind the window. */
function findGateway({ userData }: Terminal): GatewayAddress | undefined {
  try {
    return readGatewayAddress(join(userData, '..', 'service'));
  } catch {
    return undefined;
  }
}

/** Orders that nobody confirms, on their way to the gateway. */
export const benchClick = (): Promise<Figure[]> =>
  withTerminal(async (page, terminal) => {
    const relay = await openRelay(await until(() => findGateway(terminal)));
    await openDesks(page, [LADDER], relay.port);
    const ladder = page.getByLabel(`${CONTRACT} 价格阶梯`);
    await ladder.waitFor();
    const { width, height } = (await ladder.boundingBox())!;
    const taken: number[] = [];
    for (let round = 0; round < ROUNDS; round++) {
      // Longer than the ladder doubts a click for.
      await page.waitForTimeout(500);
      const clicked = nextClick(page);
      await ladder.click({ delay: PRESS_MS, position: { x: width * 0.2, y: height - 20 } });
      const at = await clicked;
      taken.push(await until(() => relay.orderAfter(at)));
    }
    relay.close();
    return [
      { name: 'Click on the ladder to the order at the gateway', value: median(taken), unit: 'ms' },
      { name: 'The quickest of them', value: Math.min(...taken), unit: 'ms' },
    ];
  });
