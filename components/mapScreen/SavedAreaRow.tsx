import Check from 'lucide-react-native/icons/check';
import Download from 'lucide-react-native/icons/download';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { IconButton } from '@/components/ui/IconButton';
import { IconTile } from '@/components/ui/IconTile';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import {
  type OfflineHillPackSummary,
  type OfflineMapPack,
  pauseOfflineHills,
  removeOfflineArea,
  retryOfflineArea,
  savedAreas,
  saveOfflineHillPages,
} from '@/lib/offline/savedAreas';
import { colours } from '@/lib/ui/theme';
import { describeArea, formatSize, Progress } from './OfflineRegionRow';

function pagesOf(hills: OfflineHillPackSummary | undefined): string {
  if (!hills) return 'Hill pages not downloaded yet.';
  const pages = `Hill pages: ${hills.saved} of ${hills.total}`;
  // Without hills, the size would read “Preparing…” for good.
  if (hills.total === 0) return pages;
  const photos = hills.photoBytes > 0 ? ` + ${formatSize(hills.photoBytes)} photos` : '';
  return `${pages} · ${formatSize(hills.textBytes)}${photos}`;
}

function actionOf(hills: OfflineHillPackSummary | undefined, includePhotos: boolean): string {
  if (!hills) return 'Save hill pages';
  if (hills.status === 'downloading') return 'Pause hill pages';
  if (hills.status !== 'complete') return 'Resume hill pages';
  return includePhotos ? 'Save available photos' : 'Check saved hill pages';
}

interface Props {
  pack: OfflineMapPack;
  hills: OfflineHillPackSummary | undefined;
  isInUse: boolean;
}

/** A saved area, with the actions for its map and its hill pages. */
export function SavedAreaRow({ pack, hills, isInUse }: Props) {
  const { name, label, complete, error, percentage } = pack;
  const { includePhotos, starting } = useStore(savedAreas);
  const isStarting = starting.includes(label);
  const action = actionOf(hills, includePhotos);
  const saved = ['Map saved', isInUse && 'Used first here', pack.styleId && 'style saved'];
  return (
    <View style={styles.card}>
      <IconTile
        Icon={complete ? Check : Download}
        colour={complete ? colours.good : colours.warning}
        size={40}
      />
      <View style={styles.texts}>
        <Text look="name">{label}</Text>
        <Text style={[styles.detail, error !== null && styles.error]}>
          {describeArea(pack, 'Downloading', saved)}
        </Text>
        {!complete && error === null && <Progress percentage={percentage} />}
        {error !== null && pack.bounds && pack.styleId && (
          <Press
            aria-label={`Try again for ${label}`}
            disabled={isStarting}
            onPress={() => void retryOfflineArea(pack)}
            style={styles.action}
          >
            <Text style={styles.actionText}>{isStarting ? 'Starting…' : 'Try again'}</Text>
          </Press>
        )}
        <Text style={styles.detail}>{pagesOf(hills)}</Text>
        {hills?.message && <Text style={styles.detail}>{hills.message}</Text>}
        <Press
          aria-label={`${action} for ${label}`}
          onPress={() =>
            hills?.status === 'downloading' ? pauseOfflineHills(name) : saveOfflineHillPages(name)
          }
          style={styles.action}
        >
          <Text style={styles.actionText}>{action}</Text>
        </Press>
      </View>
      <IconButton
        Icon={Trash2}
        label={`Delete ${label}`}
        size={20}
        colour={colours.error}
        onPress={() => void removeOfflineArea(name)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    gap: 12,
    paddingTop: 12,
    paddingLeft: 12,
    borderRadius: 16,
    backgroundColor: 'rgba(255,255,255,0.05)',
  },
  texts: { flex: 1, gap: 2 },
  detail: { color: colours.muted, fontSize: 13, lineHeight: 18 },
  error: { color: colours.error },
  action: { alignSelf: 'flex-start', minHeight: 44, justifyContent: 'center' },
  actionText: { color: colours.leaf, fontSize: 14, fontWeight: '700' },
});
