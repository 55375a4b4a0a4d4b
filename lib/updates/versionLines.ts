import type { BuildInfo } from '@/platform/build.types';
import { CHANGELOG } from './versionHistory';

type Versions = Pick<BuildInfo, 'codeVersion' | 'nativeVersion' | 'buildNumber'>;

/**
 * The version texts for the settings: the version of the app's code and, if it tells more, the version and
 * build number of the installed package.
 */
export function versionLines({ codeVersion, nativeVersion, buildNumber }: Versions) {
  const version = codeVersion ?? CHANGELOG.at(-1)!.version;
  const native = nativeVersion && nativeVersion !== version && `Native ${nativeVersion}`;
  const build = buildNumber && `Build ${buildNumber}`;
  return { app: `Scarrowden App v${version}`, native: [native, build].filter(Boolean).join(' · ') };
}
