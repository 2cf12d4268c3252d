import type { ServedFile } from './http-server';

/** A page for the browser: a heading, and below it HTML of our own. */
export const plainPage = (title: string, text: string): ServedFile => ({
  type: 'text/html; charset=utf-8',
  content: Buffer.from(`<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<title>${title}</title>
<style>body { max-width: 40rem; margin: 4rem auto; padding: 0 1rem; font: 1rem/1.7 sans-serif; color-scheme: light dark }</style>
<h1>${title}</h1>
${text}
</html>
`),
});
