import { useLocalSearchParams } from 'expo-router';
import Camera from 'lucide-react-native/icons/camera';
import ZoomIn from 'lucide-react-native/icons/zoom-in';
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ActivityMediaView } from '@/components/media/ActivityMediaView';
import { ActivityPhotoViewer } from '@/components/media/ActivityPhotoViewer';
import { MediaBadge } from '@/components/media/MediaBadge';
import { EmptyState } from '@/components/ui/EmptyState';
import { LoadedPage } from '@/components/ui/LoadedPage';
import { usePageWidth } from '@/components/ui/Page';
import { PageHeader } from '@/components/ui/PageHeader';
import { Press } from '@/components/ui/Press';
import { type ActivityMediaItem, normaliseActivityMedia } from '@/lib/activities/activityParts';
import { activityMediaKind } from '@/lib/activities/media';
import { activityPath } from '@/lib/activities/requests';
import { WEB_BASE_URL } from '@/lib/api/address';
import { normaliseSafeHttpsUrl } from '@/lib/api/links';
import { asObject, readText } from '@/lib/api/read';
import { firstParam } from '@/lib/navigation/params';
import { fetchJsonAsVisitor } from '@/lib/session/asUser';
import { countWithNoun } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { useLoad } from '@/lib/ui/useLoad';
import { FlatList } from '@/platform/flatList';
import { navigation } from '@/platform/navigation';

const COLUMNS = 3;
const BATCH = 12;
const SIDES_AND_GAPS = 48;

async function loadPhotos(id: string, signal: AbortSignal) {
  const [photos, activity] = await Promise.all([
    fetchJsonAsVisitor(activityPath(id, '/photos'), { signal }),
    fetchJsonAsVisitor(activityPath(id), { signal }).catch(() => null),
  ]);
  const { route, activity: inner, name } = asObject(activity);
  return {
    title: readText(asObject(route).name ?? asObject(inner).name ?? name, 500) ?? 'Photos',
    photos: normaliseActivityMedia(asObject(photos).photos).filter(({ url }) =>
      normaliseSafeHttpsUrl(url, WEB_BASE_URL),
    ),
  };
}

/** All photos and videos of one activity. */
export function RoutePhotosScreen() {
  const id = firstParam(useLocalSearchParams().id).trim().slice(0, 500);
  const load = useLoad(id, (signal) => loadPhotos(id, signal));
  const { title = 'Photos', photos } = load.value ?? {};
  return (
    <LoadedPage
      header={
        <PageHeader
          icon={<Camera size={20} color={colours.leaf} />}
          title={title}
          subtitle={photos && countWithNoun(photos.length, 'media item')}
          onBack={() => navigation.back(id ? activityPath(id) : '/(tabs)/mytrails')}
          backLabel="Back"
        />
      }
      load={load}
      failure="Activity photos could not be loaded."
    >
      {(value) => <Grid photos={value.photos} />}
    </LoadedPage>
  );
}

function Grid({ photos }: { photos: ActivityMediaItem[] }) {
  const [viewerStartIndex, setViewerStartIndex] = useState<number | null>(null);
  const side = Math.max(1, (usePageWidth() - SIDES_AND_GAPS) / COLUMNS);
  const { bottom } = useSafeAreaInsets();
  return (
    <>
      <FlatList
        data={photos}
        numColumns={COLUMNS}
        initialNumToRender={BATCH}
        maxToRenderPerBatch={BATCH}
        windowSize={5}
        keyExtractor={(photo) => photo.id}
        renderItem={({ item: { url, mediaType, caption }, index }) => (
          <Press
            aria-label={`Open media ${index + 1} of ${photos.length}${caption ? `, ${caption}` : ''}`}
            onPress={() => setViewerStartIndex(index)}
            style={[styles.cell, { width: side, height: side }]}
          >
            <ActivityMediaView url={url} mediaType={mediaType} style={StyleSheet.absoluteFill} />
            {/* Videos have their own sign there. */}
            {activityMediaKind(url, mediaType) !== 'video' && <MediaBadge Icon={ZoomIn} />}
          </Press>
        )}
        ListEmptyComponent={<EmptyState Icon={Camera} title="No photos or videos for this activity yet." />}
        columnWrapperStyle={photos.length > 0 && styles.row}
        contentContainerStyle={[styles.grid, { paddingBottom: bottom + 16 }]}
      />
      {viewerStartIndex !== null && (
        <ActivityPhotoViewer
          photos={photos}
          startIndex={viewerStartIndex}
          onClose={() => setViewerStartIndex(null)}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  grid: { flexGrow: 1, gap: 4, padding: 16 },
  row: { gap: 4 },
  cell: { overflow: 'hidden', borderRadius: 10 },
});
