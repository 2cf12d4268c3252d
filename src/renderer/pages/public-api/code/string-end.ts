/** The place after the quote that ends the string begun at `start`; -1 while the string is open. */
export function stringEnd(text: string, start: number): number {
  const quote = text.charAt(start);
  let end = text.indexOf(quote, start + 1);
  while (end > 0) {
    let backslashes = 0;
    while (text[end - 1 - backslashes] === '\\') backslashes++;
    if (backslashes % 2 === 0) return end + 1;
    end = text.indexOf(quote, end + 1);
  }
  return -1;
}
