/** The longest code of an option, its strike included: nobody shall take m2609-C-3400 for m2609-C-34. */
export const CONTRACT_WIDTH = { size: 116, minSize: 112 } as const;
