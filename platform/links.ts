import * as Linking from 'expo-linking';
import type { Links } from './links.types';

export const links = {
  opening: () => Linking.getInitialURL(),
  isAtStart: () => true,
  open: async (address) => void (await Linking.openURL(address)),
} satisfies Links;
