import * as Linking from 'expo-linking';
import type { Links } from './links.types';

export const links = {
  opening: () => Linking.getInitialURL(),
  open: async (address) => void (await Linking.openURL(address)),
} satisfies Links;
