/** Why a request is not carried out. Codes are the gateway's words or the counter's numbers. */
export interface Refusal {
  readonly code: string;
  readonly message: string;
}

export const isRefusal = (result: object): result is Refusal => 'code' in result && 'message' in result;
