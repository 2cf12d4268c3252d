import { describe, expect, it } from 'vitest';
import { prettyJsonText } from './pretty-json';
import { highlightCurl, highlightJson, markupOf } from './tokens';

describe('pretty JSON', () => {
  it('is what the language writes, but keeps every digit', () => {
    const value = { a: [1, { b: '中"\\' }, [], {}], c: null, 'd:{': true };
    expect(prettyJsonText(` ${JSON.stringify(value)} `)).toBe(JSON.stringify(value, null, 2));
    expect(prettyJsonText('{"id":12345678901234567890,"t":"\\u4e2d\\/", "e":{ }, "f": 1.50}')).toBe(
      '{\n  "id": 12345678901234567890,\n  "t": "中/",\n  "e": {},\n  "f": 1.50\n}',
    );
  });

  it('leaves alone what is no JSON', () => {
    for (const text of ['  ', '{"a": [1, 2', 'Bad Gateway']) expect(prettyJsonText(text)).toBe(text);
    expect(prettyJsonText(null)).toBe('');
    expect(prettyJsonText({ a: 1 })).toBe('{\n  "a": 1\n}');
  });
});

describe('colours of code', () => {
  const looks = (pieces: ReturnType<typeof highlightJson>) =>
    pieces
      .filter(({ look }) => look !== 'text-code-plain')
      .map(({ text, look }) => `${text} ${look.replace(/.*text-code-/, '')}`);

  it.each([
    ['{"a" : "x\\"1", "b": -1.5e3}', ['"a" key', '"x\\"1" string', '"b" key', '-1.5e3 number']],
    ['[true, nullable, "null"]', ['true literal', '"null" string']],
    ['{"a": "half 12', ['"a" key', '12 number']],
  ])('finds the tokens of %s', (source, tokens) => {
    const pieces = highlightJson(source);
    expect(looks(pieces)).toEqual(tokens);
    expect(pieces.map(({ text }) => text).join('')).toBe(source);
  });

  it('finds those of a command', () => {
    const source = `curl -X GET "http://a.b/c?d=1" \\\n  -H 'Content-Type: x'`;
    expect(looks(highlightCurl(source))).toEqual([
      'curl number',
      '-X option',
      'GET literal',
      '"http://a.b/c?d=1" string',
      '\\ continuation',
      '-H option',
      "'Content-Type: x' string",
    ]);
  });

  it('writes outside text as text', () => {
    expect(markupOf(highlightJson('<b> "<i>&"'))).not.toMatch(/<[bi]>/);
  });
});
