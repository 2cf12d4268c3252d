/** One step each; the round tells which way. */
export type BenchedChart = {
  wheel: (round: number) => void;
  pan: (round: number) => void;
  tick: (round: number) => void;
  remove: () => void;
};
