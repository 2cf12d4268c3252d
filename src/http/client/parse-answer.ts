/** The exchanges' mark for "no value", which the service may pass on. */
const NO_VALUE = /-?\b1\.797693\d*e\+?308\b/gi;
/** JSON has no word for them, and yet some programs write these. */
const NO_NUMBER = /(?<=[:[,]\s*)(?:NaN|-?Infinity)(?=\s*[,}\]])/g;

/** Reads an answer of the service; a figure that is none is null, and takes no other with it. Throws without JSON. */
export const parseAnswer = (text: string): unknown => parseJsonWithNaN(text.replace(NO_VALUE, 'null'));

/** For texts in an answer, and for live records, in which null leaves a price as it was and only the mark ends it. */
export function parseJsonWithNaN(json: string): unknown {
  try {
    return JSON.parse(json);
  } catch {
    return JSON.parse(json.replace(NO_NUMBER, 'null'));
  }
}
