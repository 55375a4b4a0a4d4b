import type { PackageInstaller } from './packageInstaller.types';

const unavailable = async () => {
  throw new Error('A browser installs no packages.');
};

export const packageInstaller = {
  share: unavailable,
  start: unavailable,
  openPermission: unavailable,
} satisfies PackageInstaller;
