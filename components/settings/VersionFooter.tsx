import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { apiJson } from '@/lib/api/client';
import { asObject, asText } from '@/lib/api/read';
import { colours } from '@/lib/ui/theme';
import { useLoad } from '@/lib/ui/useLoad';
import { versionLines } from '@/lib/updates/versionLines';
import { build, IS_PUBLIC_ANDROID_STORE_BUILD } from '@/platform/build';

async function loadMinVersion(signal: AbortSignal) {
  const query = new URLSearchParams({
    platform: 'android',
    buildContext: 'release',
    distribution: IS_PUBLIC_ANDROID_STORE_BUILD ? 'store' : 'internal',
  });
  const reply = await apiJson(`/app-version?${query}`, { signal, redirectOnUnauthorized: false });
  return asText(asObject(reply).minVersion)?.slice(0, 100) ?? 'unknown';
}

export function VersionFooter() {
  const { app, native } = versionLines(build);
  const { value, error } = useLoad('oldest version', loadMinVersion);
  return (
    <View style={styles.footer}>
      <Text style={styles.line}>{app}</Text>
      {native !== '' && <Text look="tiny">{native}</Text>}
      <Text look="tiny">Server min: {value ?? (error ? 'error' : 'loading...')}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  footer: { alignItems: 'center', gap: 2, paddingTop: 10 },
  line: { color: colours.muted, fontSize: 13, fontWeight: '600' },
});
