const PHONE_LENGTH = 11;

/** The digits of a typed or pasted number, without the country's code. Nothing for a text that is too long for one. */
export function readPhone(text: string): string | undefined {
  const digits = text
    .normalize('NFKC')
    .replace(/\D/g, '')
    .replace(/^86(?=\d{11}$)/, '');
  return digits.length <= PHONE_LENGTH ? digits : undefined;
}
