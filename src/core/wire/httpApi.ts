import { Base64Util } from '../text/Base64Util.ts';
import { fixedEncodeURIComponent } from '../tools/texts.ts';

/** Every byte of a scrambled HTTP body is XORed with this, in requests and responses. */
export const BODY_MASK = 0x5c;

/** Returns the text that is signed: its MD5 digest, in capital letters, is the request's `sign`. */
export function textToSign(fields: Record<string, unknown>, key: string): string {
  const names = Object.keys(fields).filter((name) => name !== 'sign' && fields[name] !== undefined);
  names.sort();

  const values = names.map((name) => fixedEncodeURIComponent(String(fields[name])).toLowerCase());
  return Base64Util.base64_encode(values.join('') + key);
}
