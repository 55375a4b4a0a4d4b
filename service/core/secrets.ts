import { createHash, randomBytes, scrypt, scryptSync, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';

const KEY_BYTES = 32;
const deriveKey = promisify<string, Buffer, number, Buffer>(scrypt);

export const newToken = () => randomBytes(32).toString('hex');

/** Tokens are kept as digests only, so that a copy of the database opens nobody's account. */
export const digest = (token: string) => createHash('sha256').update(token).digest('hex');

const packed = (salt: Buffer, key: Buffer) => `${salt.toString('hex')}:${key.toString('hex')}`;

export async function hashPassword(password: string) {
  const salt = randomBytes(16);
  return packed(salt, await deriveKey(password, salt, KEY_BYTES));
}

export function hashPasswordNow(password: string) {
  const salt = randomBytes(16);
  return packed(salt, scryptSync(password, salt, KEY_BYTES));
}

const NOBODY = packed(Buffer.alloc(16), Buffer.alloc(KEY_BYTES));

/** Without a hash it takes as long to say no, so that the time doesn't tell who has an account. */
export async function passwordMatches(password: string, hash: string | null | undefined) {
  const [salt, key] = (hash ?? NOBODY).split(':').map((part) => Buffer.from(part, 'hex')) as [Buffer, Buffer];
  return timingSafeEqual(await deriveKey(password, salt, KEY_BYTES), key) && !!hash;
}
