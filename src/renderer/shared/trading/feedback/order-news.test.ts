import { expect, it } from 'vitest';
import { createOrderNews } from './order-news';

type Act = (news: ReturnType<typeof createOrderNews>, close: () => void) => void;

const fill =
  (...texts: string[]): Act =>
  (news) =>
    news.tell(texts);
const send =
  (text: string): Act =>
  (news) =>
    news.tell([text], text);
const correct =
  (text: string, next?: string): Act =>
  (news) =>
    news.correctSent(text, next);
const close: Act = (_news, byHand) => byHand();

/** When something happens, what, and what stands then until when. */
type Step = readonly [at: number, act: Act, shown: string];

it.each<[string, ...Step[]]>([
  [
    'the newest first',
    [0, fill('a'), 'a |5000'],
    [2000, fill('b'), 'b a |7000'],
    [4000, fill('c'), 'c b a |9000'],
  ],
  ['no more than three', [0, fill('a', 'b', 'c', 'd', 'e'), 'e d c 另有 2 项 |5000']],
  [
    'old ones until the next comes',
    [0, fill('a'), 'a |5000'],
    [4000, fill('b'), 'b a |9000'],
    [5000, fill('c'), 'c b |10000'],
  ],
  [
    'an order that went out until anything else comes',
    [0, send('a'), 'a |5000'],
    [10, fill('b'), 'b |5010'],
    [1000, send('c'), 'c b |6000'],
    [1010, send('d'), 'd b |6010'],
  ],
  [
    'an order that went out below its own fill, which was told first',
    [0, fill('a'), 'a |5000'],
    [1000, fill('b'), 'b a |6000'],
    [1020, send('c'), 'b c a |6000'],
    [1030, correct('c', 'd'), 'b d a |6000'],
    [1040, correct('c'), 'b a |6000'],
  ],
  [
    'a refused one no longer, and the others as long as they would have stood',
    [0, fill('a'), 'a |5000'],
    [1000, send('b'), 'b a |6000'],
    [1100, correct('b'), 'a |5000'],
  ],
  ['nothing when the refused one was alone', [0, send('a'), 'a |5000'], [100, correct('a'), '']],
  [
    'nothing when only old ones are left',
    [0, fill('a'), 'a |5000'],
    [4000, send('b'), 'b a |9000'],
    [5500, correct('b'), ''],
  ],
  [
    'fewer orders where some were refused',
    [0, send('a'), 'a |5000'],
    [100, correct('a', 'b'), 'b |5000'],
    [200, fill('c'), 'c |5200'],
  ],
  [
    'no order again that later news have replaced',
    [0, send('a'), 'a |5000'],
    [10, fill('b'), 'b |5010'],
    [20, correct('a', 'c'), 'b |5010'],
  ],
  [
    'none of those that the user has closed',
    [0, fill('a'), 'a |5000'],
    [100, close, ''],
    [200, fill('b'), 'b |5200'],
  ],
])('shows %s', (_what, ...steps) => {
  let time = 0;
  let shown = '';
  let end = () => {};
  const news = createOrderNews({
    now: () => time,
    show({ lines, duration, corrects, onEnd }) {
      if (corrects && !shown) return;
      shown = `${lines.join(' ')} |${time + duration}`;
      end = onEnd;
    },
    dismiss() {
      shown = '';
    },
  });
  for (const [at, act, expected] of steps) {
    time = at;
    act(news, () => {
      shown = '';
      end();
    });
    expect(shown).toBe(expected);
  }
});
