import Check from 'lucide-react-native/icons/check';
import Download from 'lucide-react-native/icons/download';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { Press } from '@/components/ui/Press';
import { ProgressBar } from '@/components/ui/ProgressBar';
import { Text } from '@/components/ui/Text';
import { downloadOfflineRegion } from '@/lib/mapScreen/offlineAreaSelection';
import {
  type OfflineMapPack,
  type OfflineRegionPreset,
  offlineMapUserError,
  removeOfflineArea,
  savedAreas,
} from '@/lib/offline/savedAreas';
import { formatBytes, withNoBreakSpaces } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';

/** Keeps the number and its unit on the same line. */
export const formatSize = (bytes: number) =>
  bytes > 0 ? withNoBreakSpaces(formatBytes(bytes)) : 'Preparing…';

interface Props {
  region: OfflineRegionPreset;
  activeStyleId: string | null;
  activeStyleName: string;
  canDownloadAreas: boolean;
  activePackName: string | undefined;
}

/** Describes the state of an area: its error, its progress, or the details of a complete one. */
export function describeArea(
  pack: OfflineMapPack,
  loading: string,
  saved: (string | false | null)[],
): string {
  if (pack.error !== null) return offlineMapUserError(pack.error);
  const size = formatSize(pack.sizeBytes);
  if (!pack.complete) return pack.statusMessage ?? `${loading} ${Math.round(pack.percentage)}% · ${size}`;
  return [...saved, size].filter(Boolean).join(' · ');
}

export function OfflineRegionRow({
  region,
  activeStyleId,
  activeStyleName,
  canDownloadAreas,
  activePackName,
}: Props) {
  const { packs, starting } = useStore(savedAreas);
  const saved = packs.filter(({ label }) => label === region.label);
  const pack = saved.find((other) => other.styleId === activeStyleId);
  const isElsewhere = saved.some(({ complete }) => complete);
  const isBusy = starting.length > 0 || !canDownloadAreas;
  const isRunning = pack !== undefined && !pack.complete && pack.error === null;

  function detail() {
    if (pack) {
      const isInUse = pack.name === activePackName;
      return describeArea(pack, 'Downloading ·', [
        `Downloaded for ${activeStyleName}`,
        isInUse && 'Used first here',
      ]);
    }
    return isElsewhere
      ? `Downloaded for another map style — download again for ${activeStyleName}.`
      : region.description;
  }
  function end() {
    if (pack?.complete) return <Text style={[styles.end, styles.saved]}>Map saved</Text>;
    if (pack) return <Cancel pack={pack} />;
    if (starting.includes(region.label)) return <Text style={styles.end}>Starting…</Text>;
    return <Text style={styles.end}>{canDownloadAreas ? region.estimate : 'Change style'}</Text>;
  }

  const Icon = pack?.complete ? Check : Download;
  return (
    <View style={[styles.card, pack && (pack.complete ? styles.green : styles.amber)]}>
      <Press
        disabled={pack?.complete || isRunning || (isBusy && !pack?.error)}
        onPress={() => downloadOfflineRegion(region.id)}
        style={styles.press}
      >
        <Icon size={20} color={pack && !pack.complete ? colours.warning : colours.leaf} />
        <View style={styles.texts}>
          <Text look="item">{region.label}</Text>
          <Text style={[styles.detail, pack?.error != null && styles.error]}>{detail()}</Text>
          {isRunning && <Progress percentage={pack.percentage} />}
        </View>
      </Press>
      {end()}
    </View>
  );
}

export const Progress = ({ percentage }: { percentage: number }) => (
  <View
    role="progressbar"
    aria-label="Map download"
    aria-valuemin={0}
    aria-valuemax={100}
    aria-valuenow={Math.round(percentage)}
    style={styles.progress}
  >
    <ProgressBar share={Math.max(2, percentage) / 100} colour={colours.warning} />
  </View>
);

const Cancel = ({ pack: { name, label } }: { pack: OfflineMapPack }) => (
  <Press
    aria-label={`Cancel ${label} download`}
    onPress={() => removeOfflineArea(name)}
    style={styles.cancel}
  >
    <Trash2 size={15} color={colours.warning} />
    <Text style={styles.cancelText}>Cancel</Text>
  </Press>
);

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: 16,
    paddingRight: 12,
    backgroundColor: 'rgba(255,255,255,0.04)',
  },
  green: { backgroundColor: 'rgba(74,222,128,0.07)' },
  amber: { backgroundColor: 'rgba(251,191,36,0.08)' },
  press: { flex: 1, minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12, padding: 12 },
  texts: { flex: 1, gap: 2 },
  detail: { color: colours.muted, fontSize: 13, lineHeight: 18 },
  error: { color: colours.error },
  end: { maxWidth: 110, color: colours.muted, fontSize: 12, fontWeight: '600', textAlign: 'right' },
  saved: { color: colours.good },
  progress: { marginTop: 5 },
  cancel: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 5, paddingHorizontal: 6 },
  cancelText: { color: colours.warning, fontSize: 13, fontWeight: '700' },
});
