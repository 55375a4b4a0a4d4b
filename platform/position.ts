import {
  Accuracy,
  getCurrentPositionAsync,
  getLastKnownPositionAsync,
  reverseGeocodeAsync,
} from 'expo-location';
import { location } from './location';
import type { Position } from './position.types';

export const position = {
  current: (accuracy) =>
    accuracy === 'best'
      ? location.currentPosition()
      : getCurrentPositionAsync(
          accuracy === 'high'
            ? { accuracy: Accuracy.High, mayShowUserSettingsDialog: false }
            : { accuracy: Accuracy.Balanced },
        ),
  lastKnown: ({ maxAgeMs, requiredAccuracyM }) =>
    getLastKnownPositionAsync({ maxAge: maxAgeMs, requiredAccuracy: requiredAccuracyM }).catch(() => null),
  placeNames: async (at) =>
    (await reverseGeocodeAsync(at)).map(({ name, district, city, subregion }) => ({
      name: name ?? undefined,
      district: district ?? undefined,
      city: city ?? undefined,
      subregion: subregion ?? undefined,
    })),
} satisfies Position;
