type QueryValue = string | number | boolean | null | undefined;

/** A comma stays readable, as in "sort=createTime,desc"; it has no meaning of its own in a query. */
const encode = (value: string) => encodeURIComponent(value).replace(/%2C/g, ',');

/** "?a=1&b=2" for a path, or nothing. Empty values are left out, a list repeats its name. */
export const toQuery = (values: Record<string, QueryValue | readonly QueryValue[]>): string => {
  const parts = Object.entries(values).flatMap(([name, value]) =>
    [value]
      .flat()
      .filter(item => item !== undefined && item !== null && item !== '')
      .map(item => `${name}=${encode(String(item))}`),
  );
  return parts.length > 0 ? `?${parts.join('&')}` : '';
};
