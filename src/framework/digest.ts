import { md5 } from 'js-md5';

/** The MD5 digest as lower-case hexadecimal text. */
export const hex_md5 = (text: string): string => md5(text);
