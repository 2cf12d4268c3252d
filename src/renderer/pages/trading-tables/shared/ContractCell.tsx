import { TextCell } from './TextCell';

/** The contract of a row, which is what the eye looks for first. */
export const ContractCell = ({ instrumentId }: { instrumentId: string }) => (
  <TextCell value={instrumentId} className="font-medium" />
);
