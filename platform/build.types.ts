export interface BuildInfo {
  /** Origin of the app's online service, without a trailing "/". */
  serviceOrigin: string;
  /** Origins of the third-party services for elevations and for place names. */
  elevationOrigin: string;
  geocodingOrigin: string;
  version: string;
  /** Version of the running code, which may have come over the air. Null if unknown. */
  codeVersion: string | null;
  /** Version and build number of the installed package, if known. */
  nativeVersion: string | null;
  buildNumber: string | null;
  /** The Android package name. */
  applicationId: string;
  system: 'android' | 'ios' | 'web';
  /** Whether the app runs inside Expo Go, which doesn't support background tasks. */
  isDevelopmentHost: boolean;
  /** Origins of the third-party services for street maps, satellite images, and the place names on these. */
  streetsOrigin: string;
  satelliteOrigin: string;
  placeTilesOrigin: string;
}
