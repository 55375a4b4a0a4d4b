/** One way of asking Android to install a package. */
export interface InstallRequest {
  action: string;
  category?: string;
  /** With `className`, the very screen to open. */
  packageName?: string;
  className?: string;
  /** MIME type of the package. */
  type?: string;
  flags: number;
}

export interface PackageInstaller {
  /** An address under which the installer may read one of the app's own files. */
  share(fileUri: string): Promise<string>;
  /** Rejects when no screen took the request. Resolves once one did, perhaps before it can be seen. */
  start(contentUri: string, request: InstallRequest): Promise<void>;
  /** Where Android lets this app install others; rejects when there is no such page. Resolves once the user is back. */
  openPermission(applicationId: string): Promise<void>;
}
