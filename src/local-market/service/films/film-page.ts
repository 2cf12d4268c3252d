/*
 * Turns a film into one HTML page with its style and script inside, so that only the pictures are
 * fetched separately. Each scene becomes an image and a button, and the script pairs the two by
 * position. The caption travels in the image's alt text: the script copies it into the paragraph
 * and derives the time from its length, 40 characters giving 2500 + 40 * 110 = 6900 ms. Playback
 * starts paused, and a jump to another scene restarts the timer only while the film plays.
 */
import { basename } from 'node:path';
import type { Film } from './films';

/**
 * One pass over the text, so the ampersands that it inserts are not escaped again: "<" becomes
 * "&#60;". The quote is included because captions stand inside a double-quoted attribute.
 */
const escapeHtml = (text: string) => text.replace(/[&<>"]/g, (letter) => `&#${letter.charCodeAt(0)};`);

/**
 * The images lie on top of each other and only the one marked "shown" is visible. The script sets
 * the classes "shown" and "seen", so both must be renamed together.
 */
const STYLE = `
  * { box-sizing: border-box; margin: 0 }
  body { display: grid; grid-template-rows: 1fr auto; height: 100vh; background: #0b0e14; color: #d9dee8;
    font: 14px/1.5 system-ui, sans-serif }
  figure { position: relative; min-height: 0 }
  figure img { position: absolute; inset: 0; width: 100%; height: 100%; object-fit: contain; opacity: 0;
    transition: opacity .4s }
  figure img.shown { opacity: 1 }
  footer { display: grid; gap: 8px; padding: 10px 14px 12px }
  p { min-height: 3em }
  div { display: flex; align-items: center; gap: 6px }
  button { height: 28px; border: 0; border-radius: 6px; background: #232c3c; color: inherit; font: inherit;
    cursor: pointer }
  #play { width: 64px }
  .scene { flex: 1; height: 16px; padding: 6px 0; background: content-box #2e384c }
  .scene.seen { background-color: #4f7cff }
  button:focus-visible { outline: 2px solid #6f93ff }
  @media (prefers-reduced-motion: reduce) { figure img { transition: none } }`;

/** Shows one scene after the other, each as long as its text takes to read. */
const SCRIPT = `
  const pictures = [...document.querySelectorAll('img')];
  const marks = [...document.querySelectorAll('.scene')];
  const text = document.querySelector('p');
  const play = document.querySelector('#play');
  let scene = 0;
  let timer;
  function show(index) {
    scene = index;
    pictures.forEach((picture, i) => picture.classList.toggle('shown', i === index));
    marks.forEach((mark, i) => mark.classList.toggle('seen', i <= index));
    text.textContent = pictures[index].alt;
    if (timer) run();
  }
  function run() {
    clearTimeout(timer);
    timer = setTimeout(next, 2500 + pictures[scene].alt.length * 110);
    play.textContent = '暂停';
  }
  function pause() {
    clearTimeout(timer);
    timer = undefined;
    play.textContent = '播放';
  }
  const next = () => (scene + 1 < pictures.length ? show(scene + 1) : pause());
  play.onclick = () => {
    if (timer) return pause();
    if (scene + 1 === pictures.length) show(0);
    run();
  };
  marks.forEach((mark, index) => { mark.onclick = () => show(index); });
  addEventListener('keydown', ({ key }) => {
    if (key === 'ArrowRight' && scene + 1 < pictures.length) show(scene + 1);
    if (key === 'ArrowLeft' && scene > 0) show(scene - 1);
  });
  show(0);`;

/** A page that plays through the pictures of a film. */
export function renderFilm({ title, scenes }: Film): string {
  // Only the file name is kept, which is the key that the film folder looks pictures up by.
  const pictures = scenes.map(
    ([picture, text]) => `<img src="${basename(picture)}" alt="${escapeHtml(text)}">`,
  );
  const marks = scenes.map((_, index) => `<button class="scene" aria-label="第 ${index + 1} 段"></button>`);
  // The script stands last because it looks for its elements as soon as it runs.
  return `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<title>${escapeHtml(title)}</title>
<style>${STYLE}</style>
<figure>${pictures.join('')}</figure>
<footer><p aria-live="polite"></p><div><button id="play">播放</button>${marks.join('')}</div></footer>
<script>${SCRIPT}</script>
</html>
`;
}
