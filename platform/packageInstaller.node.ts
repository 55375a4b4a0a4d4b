import type { InstallRequest, PackageInstaller } from './packageInstaller.types';

/** What a test's phone does with a request: nothing is a screen that opens. */
export const installer = {
  answer: (_request: InstallRequest): unknown => undefined,
  /** The requests, newest last. */
  requests: [] as (InstallRequest & { data: string })[],
};

export const packageInstaller = {
  share: async (fileUri) => fileUri.replace(/^file:\/\//, 'content://scarrowden'),
  async start(data, request) {
    installer.requests.push({ data, ...request });
    await installer.answer(request);
  },
  openPermission: async () => {},
} satisfies PackageInstaller;
