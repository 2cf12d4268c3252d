import type { Contract } from './contract';

/**
 * margin: the exchange's margin, percent of the value · open: fee of an opening lot, in yuan or in percent of the
 * value · today: the same for closing a lot opened today · option: fee of an option lot, yuan.
 */
const CHARGES_TABLE = `
code margin open     today    option
CU   9      0.005%   0.01%    5
BC   9      0.001%   0.001%   0
AL   9      3        3        1.5
ZN   9      3        0        1.5
PB   9      0.004%   0        1.5
NI   12     3        3        3
SN   12     3        3        3
AO   11     0.01%    0.01%    1
SS   8      2        0        0
AU   13     10       0        2
AG   14     0.005%   0.005%   2
RB   7      0.01%    0.01%    1
HC   7      0.01%    0.01%    0
BU   9      0.01%    0.01%    0.5
FU   10     0.005%   0.005%   0.5
RU   9      3        0        3
BR   12     0.002%   0.002%   1
SP   8      0.005%   0        0.5
SC   12     20       20       10
LU   10     0.001%   0.001%   0
NR   9      0.002%   0.002%   0
EC   18     0.06%    0.12%    0
M    7      1.5      1.5      1
Y    7      2.5      2.5      0.5
P    9      2.5      2.5      0.5
A    8      2        2        0.5
B    8      1        1        0.2
C    8      1.2      1.2      0.6
CS   7      1.5      1.5      0.2
I    13     0.01%    0.01%    2
J    14     0.01%    0.014%   0
JM   16     0.01%    0.01%    2
L    7      1        1        0.5
V    7      1        1        0.5
PP   7      1        1        0.5
EG   8      3        3        0.5
EB   8      3        3        0.5
PG   9      6        6        1
JD   8      0.015%   0.015%   0.5
LH   10     0.01%    0.02%    1.5
SR   7      3        0        1.5
CF   7      4.3      0        1.5
RM   9      1.5      1.5      0.8
OI   9      2        2        1.5
PK   8      4        4        0.8
AP   10     5        20       1
TA   7      3        0        0.5
PX   9      0.01%    0.01%    1
PF   8      3        3        0.5
MA   8      0.01%    0.01%    0.5
UR   8      0.01%    0.01%    1
SH   10     0.01%    0.01%    1
FG   12     6        6        0.5
SA   12     0.02%    0.02%    0.5
SF   9      3        0        1
SM   9      3        0        1
SI   11     0.01%    0        2
LC   13     0.032%   0.032%   3
PS   13     0.01%    0.01%    2
IF   12     0.0023%  0.023%   15
IH   12     0.0023%  0.023%   15
IC   12     0.0023%  0.023%   15
IM   12     0.0023%  0.023%   15
TS   0.5    3        0        0
TF   1.2    3        0        0
T    2      3        0        0
TL   3.5    3        0        0
`;

/** A fee is a share of the value or an amount for each lot. */
interface Fee {
  readonly share: number;
  readonly perLot: number;
}

interface Charges {
  readonly margin: number;
  readonly open: Fee;
  readonly closeToday: Fee;
  readonly option: Fee;
}

const readFee = (text: string): Fee =>
  text.endsWith('%')
    ? { share: Number(text.slice(0, -1)) / 100, perLot: 0 }
    : { share: 0, perLot: Number(text) };

const chargesByProduct = new Map(
  CHARGES_TABLE.trim()
    .split('\n')
    .slice(1)
    .map((line): [string, Charges] => {
      const [code = '', margin = '', open = '', today = '', option = ''] = line.split(/\s+/);
      const fees = { open: readFee(open), closeToday: readFee(today), option: readFee(option) };
      return [code, { margin: Number(margin) / 100, ...fees }];
    }),
);

function chargesOf({ product }: Contract): Charges {
  const charges = chargesByProduct.get(product.code);
  if (!charges) throw new Error(`No margin and fees are known for ${product.code}`);
  return charges;
}

/** The exchange's margin as a share of the value. */
export const marginRateOf = (contract: Contract) => chargesOf(contract).margin;

/** For one lot. */
export function feeOf(contract: Contract, price: number, isCloseToday: boolean): number {
  const { open, closeToday, option } = chargesOf(contract);
  const fee = contract.kind === 'option' ? option : isCloseToday ? closeToday : open;
  return fee.perLot + fee.share * Math.abs(price) * contract.multiplier;
}
