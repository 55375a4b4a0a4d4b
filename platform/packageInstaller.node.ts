import type { InstallRequest, PackageInstaller } from './packageInstaller.types';

/** The phone's answer to an install request in a test. If it throws, no screen opens. */
export const fakeInstaller = {
  answer: (_request: InstallRequest): unknown => undefined,
  /** The requests, newest last. */
  requests: [] as (InstallRequest & { data: string })[],
};

export const packageInstaller = {
  share: async (fileUri) => fileUri.replace(/^file:\/\//, 'content://scarrowden'),
  async start(data, request) {
    fakeInstaller.requests.push({ data, ...request });
    await fakeInstaller.answer(request);
  },
  openPermission: async () => {},
} satisfies PackageInstaller;
