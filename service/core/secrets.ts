import { createHash, randomBytes, scrypt, scryptSync, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';

const KEY_BYTES = 32;
const deriveKey = promisify<string, Buffer, number, Buffer>(scrypt);

export const newToken = () => randomBytes(32).toString('hex');

/** Only hashes of tokens are stored, so a copy of the database opens no accounts. */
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

/** Takes equally long without a hash, so that the response time doesn't show whether an account exists. */
export async function passwordMatches(password: string, hash: string | null | undefined) {
  const [salt, key] = (hash ?? NOBODY).split(':').map((part) => Buffer.from(part, 'hex')) as [Buffer, Buffer];
  return timingSafeEqual(await deriveKey(password, salt, KEY_BYTES), key) && !!hash;
}
