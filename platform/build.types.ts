export interface BuildInfo {
  /** Origin of the app's online service, without a trailing "/". */
  serviceOrigin: string;
  /** Origins of the outside services for the ground's heights and for place names. */
  elevationOrigin: string;
  geocodingOrigin: string;
  version: string;
  /** Version that the running code was built as, which may have come over the air; null when it wasn't named. */
  codeVersion: string | null;
  /** Version and number of the installed package, when the phone tells. */
  nativeVersion: string | null;
  buildNumber: string | null;
  /** The app's name among all Android apps. */
  applicationId: string;
  system: 'android' | 'ios' | 'web';
  /** Runs inside the shared development app, which has no background tasks of its own. */
  isDevelopmentHost: boolean;
  /** Origins of the outside services that draw streets and the ground from above, and of the names on the latter. */
  streetsOrigin: string;
  satelliteOrigin: string;
  placeTilesOrigin: string;
}
