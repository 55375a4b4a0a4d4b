import { createHash, randomBytes } from 'node:crypto';
import type { Digests } from './digests.types';

export const digests = {
  randomBytes: async (count) => new Uint8Array(randomBytes(count)),
  sha256Base64: async (text) => createHash('sha256').update(text).digest('base64'),
  sha256Hex: async (text) => createHash('sha256').update(text).digest('hex'),
} satisfies Digests;
