/** One way of asking Android to install a package. */
export interface InstallRequest {
  action: string;
  category?: string;
  /** Names the exact screen to open, together with `className`. */
  packageName?: string;
  className?: string;
  /** MIME type of the package. */
  type?: string;
  flags: number;
}

export interface PackageInstaller {
  /** Returns an address at which the installer can read one of the app's files. */
  share(fileUri: string): Promise<string>;
  /** Resolves once a screen has accepted the request, perhaps before it is visible. Rejects if none does. */
  start(contentUri: string, request: InstallRequest): Promise<void>;
  /**
   * Opens the Android setting that allows this app to install others. Resolves when the user is back. Rejects
   * if there is no such setting.
   */
  openPermission(applicationId: string): Promise<void>;
}
