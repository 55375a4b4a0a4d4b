import { digests } from '@/platform/digests';

/** 32 random bytes as 64 hexadecimal digits. */
export async function randomHex(): Promise<string> {
  const bytes = await digests.randomBytes(32);
  return Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
}
