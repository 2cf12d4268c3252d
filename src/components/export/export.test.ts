/*
 * Checks how table rows become CSV, JSON and spreadsheet data, and how the latter becomes a
 * workbook. Single cells are tested through the CSV output, columns through one configuration
 * shared by the three formats, and the workbook by unzipping its bytes and reading the XML.
 */
import { strFromU8, unzipSync } from 'fflate';
import { expect, it } from 'vitest';
import { createExporter } from './create-exporter';
import { createWorkbook } from './create-workbook';

/**
 * Cuts off the header line, which is the key and a line break: 6 characters for "value". This
 * holds for keys that need no quoting.
 */
const cellOf = (value: unknown, key = 'value') =>
  createExporter()
    .toCSVString([{ [key]: value }])
    .slice(key.length + 1);

// Percentages round halves upwards: 12.25 gives 123 tenths, -12.25 gives -122. 2.675 ends in 7
// because its binary value lies just below the half.
it.each<[unknown, string, string?]>([
  [null, ''],
  [Number.NaN, ''],
  [5, '5.00'],
  [-0.001, '0.00'],
  [0.125, '0.13'],
  [2.675, '2.67'],
  [-12.3, '-12.30'],
  [true, 'true'],
  [12.25, '12.3%', 'otmPct'],
  [-12.25, '-12.2%', 'bidPercentage'],
  [-0.04, '0.0%', 'oiChangePct'],
  [3, '3.00', 'bid_percentage'],
  ['a "b", c', '"a ""b"", c"'],
  // Texts that a spreadsheet program would run.
  ['=1+1', "'=1+1"],
  ['@SUM(A1)', "'@SUM(A1)"],
  ['-1+cmd', "'-1+cmd"],
  ['=HYPERLINK("http://x","y")', '"\'=HYPERLINK(""http://x"",""y"")"'],
  ['a\r=1+1', '"a\r=1+1"'],
  // Texts that only look like them.
  ['-12.30', '-12.30'],
  ['+1.5%', '+1.5%'],
  ['-12.2%', '-12.2%'],
  ['--', '--'],
  ['-0.000', '0.000'],
])('writes %j as %s', (value, text, key) => {
  expect(cellOf(value, key)).toBe(text);
});

/**
 * The second row lacks b and c, which leaves its cells empty without shifting the columns.
 */
const rows = [{ a: 1, b: 'x', c: 3 }, { a: 2 }];

it('takes its columns from the configuration and the first row', () => {
  const exporter = createExporter({
    columnConfig: {
      include: ['b', 'a', 'none', 'c'],
      exclude: ['c'],
      order: ['a', 'other'],
      titleMap: { a: 'A, first', b: '' },
    },
    addBOM: true,
  });
  // "other" is ordered but not included, so it adds no column; "none" is included and stays,
  // though no row has it. The empty title of b falls back to its key.
  expect(exporter.toCSVString(rows)).toBe('\uFEFF"A, first",b,none\n1.00,x,\n2.00,,');
  // JSON has no undefined, so absent values drop out of the records.
  expect(JSON.parse(exporter.toJSONString(rows))).toEqual([{ 'A, first': 1, b: 'x' }, { 'A, first': 2 }]);
  expect(exporter.toXLSXData(rows)).toEqual({
    headers: ['A, first', 'b', 'none'],
    rows: [
      [1, 'x', undefined],
      [2, undefined, undefined],
    ],
  });
  expect([exporter.toCSVString([]), exporter.toJSONString([]), exporter.toXLSXData([])]).toEqual([
    '',
    '[]',
    null,
  ]);
});

it('writes a workbook with numbers as numbers and texts as texts', async () => {
  const data = {
    headers: ['合约', '涨跌'],
    rows: [
      ['=1+1', -12.3],
      [undefined, Number.NaN],
    ],
  };
  const files = unzipSync(await createWorkbook(data, '异动排行'));
  const sheet = strFromU8(files['xl/worksheets/sheet1.xml']!);
  // Row 1 holds the headers, so B2 is the second value of the first data row.
  expect(sheet).toMatch(/<c r="B2"[^>]*><v>-12.3<\/v><\/c>/);
  expect(sheet).toMatch(/<c r="A2"[^>]* t="(s|inlineStr)"/);
  expect(sheet).not.toContain('<f>');
  expect(strFromU8(files['xl/workbook.xml']!)).toContain('异动排行');
});
