import { getDocumentAsync } from 'expo-document-picker';
import type { Documents } from './documents.types';

export const documents = {
  async pick({ types, several = false } = {}) {
    const { assets } = await getDocumentAsync({ type: types ? [...types] : '*/*', multiple: several });
    return (assets ?? []).map(({ uri, name, size, mimeType }) => ({ uri, name, size, type: mimeType }));
  },
} satisfies Documents;
