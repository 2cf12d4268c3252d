import { randomInt } from 'node:crypto';

const WIDTH = 120;
const HEIGHT = 44;

/** A picture of a few letters, turned and crossed by lines, as an address that an image element shows. */
export function drawCaptcha(answer: string): string {
  const step = WIDTH / (answer.length + 0.6);
  const letters = [...answer].map((letter, index) => {
    const x = step * (index + 0.8);
    const y = HEIGHT / 2 + randomInt(-4, 5);
    const turn = randomInt(-22, 23);
    const hue = randomInt(360);
    return `<text x="${x}" y="${y}" fill="hsl(${hue} 55% 38%)" transform="rotate(${turn} ${x} ${y})">${letter}</text>`;
  });
  const lines = Array.from({ length: 5 }, () => {
    const points = [0, WIDTH / 2, WIDTH].map((x) => `${x} ${randomInt(HEIGHT)}`);
    return `<path d="M${points[0]}Q${points[1]} ${points[2]}" stroke="hsl(${randomInt(360)} 40% 62%)" fill="none"/>`;
  });
  const svg =
    `<svg xmlns="http://www.w3.org/2000/svg" width="${WIDTH}" height="${HEIGHT}" viewBox="0 0 ${WIDTH} ${HEIGHT}">` +
    `<rect width="100%" height="100%" fill="#f4f6fa"/>${lines.join('')}` +
    `<g font-family="monospace" font-size="26" font-weight="700" text-anchor="middle" dominant-baseline="central">${letters.join('')}</g></svg>`;
  return `data:image/svg+xml;base64,${Buffer.from(svg).toString('base64')}`;
}
