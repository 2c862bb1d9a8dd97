import { isEmpty, isSameText } from './hasContent';

/**
 * A form turns numbers into texts, and nothing into an empty one. Servers give the fields in any order, leave out empty
 * ones and round times.
 */
export const isSame = (
  one: unknown,
  other: unknown,
  field: string,
  /** Of two texts. */
  isSameLeaf = isSameText,
): boolean => {
  if (isEmpty(one) || isEmpty(other)) return isEmpty(one) && isEmpty(other);
  if (typeof one !== 'object' || typeof other !== 'object') return isSameLeaf(one, other, field);
  const [values, others] = [one, other] as Record<string, unknown>[];
  return Object.keys({ ...values, ...others }).every(name =>
    isSame(values[name], others[name], name, isSameLeaf),
  );
};
