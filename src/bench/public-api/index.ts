import { signIn } from '../../../e2e/terminal';
import { type Figure, median } from '../measure';
import { traceTasks } from '../trace-tasks';
import { goTo, withTerminal } from '../with-terminal';

const ROUNDS = 5;

const record = { product: 'CU', exp: '202609', skew: 0.1397122, levels: [0.8, 14.8906, 0.7, 13.2] };
/** Some five megabytes. */
const ANSWER = JSON.stringify({ data: Array.from({ length: 62_000 }, () => record) });

const HEADERS = { 'access-control-allow-origin': '*', 'access-control-allow-headers': '*, authorization' };

const MARK = 'a long answer is asked for';

/** Runs in the page: the milliseconds from the answer's last byte until its first part shows. */
const untilShown = () =>
  document.querySelector('section[aria-label="响应"] pre') !== null &&
  performance.now() -
    Math.max(...performance.getEntriesByType('resource').map((entry) => entry.duration + entry.startTime));

/** A reader tries an endpoint whose answer is as long as they come. */
export function benchLongAnswer(): Promise<Figure[]> {
  return withTerminal(async (page) => {
    await signIn(page);
    await page.waitForURL(/#\/market/);
    await page.route('**/public-api/v1/**', (route) =>
      route.fulfill({ headers: HEADERS, contentType: 'application/json', body: ANSWER }),
    );
    await goTo(page, '/public-api/docs?nav=rest%3A%2Fvolatility%2Fsurface-map');
    await page.getByLabel('API Key').fill('key');
    const longest: number[] = [];
    const shown: number[] = [];
    for (let round = 0; round < ROUNDS; round++) {
      const endTrace = await traceTasks(page.context().browser()!, MARK);
      await page.evaluate((mark) => {
        performance.clearResourceTimings();
        performance.mark(mark);
      }, MARK);
      await page.getByRole('button', { name: '发送请求' }).click();
      shown.push(Number(await (await page.waitForFunction(untilShown)).jsonValue()));
      await page.getByText('显示更多').waitFor();
      longest.push(await endTrace());
    }
    return [
      {
        name: 'Answer of 5 MB: from its last byte until its first part shows',
        value: median(shown),
        unit: 'ms',
      },
      { name: '  in the quietest of the rounds', value: Math.min(...shown), unit: 'ms' },
      { name: '  longest task of the window', value: median(longest), unit: 'ms' },
    ];
  });
}
