/** As a value in a script: valid JSON can hold line ends that older pages take for the end of a text. */
export const toJSON = (value: unknown): string =>
  JSON.stringify(value).replaceAll('\u2028', '\\u2028').replaceAll('\u2029', '\\u2029');
