import MapPin from 'lucide-react-native/icons/map-pin';
import Paperclip from 'lucide-react-native/icons/paperclip';
import VideoIcon from 'lucide-react-native/icons/video';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { ActivityMediaView } from '@/components/media/ActivityMediaView';
import { ActivityPhotoViewer } from '@/components/media/ActivityPhotoViewer';
import { MenuRow } from '@/components/ui/MenuRow';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import type { Chat } from '@/lib/messages/chat';
import { openAttachment, type SharedMedia, sharedContent } from '@/lib/messages/media';
import { CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';

const NOTHING = {
  media: 'No media shared yet.',
  files: 'No files shared yet.',
  gpx: 'No GPX files shared yet.',
};

const unavailable = (title: string, noun: string) => ({
  title: `${title} unavailable`,
  message: `This ${noun} could not be opened. Please try again.`,
});

interface Props {
  kind: keyof typeof NOTHING;
  chat: Chat;
}

/** The photos, videos and files in the messages that are loaded so far. */
export function SharedContent({ kind, chat }: Props) {
  const { thread } = useStore(chat.store);
  const [viewed, setViewed] = useState<number | null>(null);
  const content = sharedContent(thread.messages);
  const items = content[kind];
  if (items.length === 0) return <Text style={styles.nothing}>{NOTHING[kind]}</Text>;
  if (kind !== 'media') {
    return (
      <View>
        {items.map((item) => (
          <FileRow key={item.id} item={item} isGpx={kind === 'gpx'} />
        ))}
      </View>
    );
  }
  const photos = items.filter(({ type }) => type === 'image');
  return (
    <View style={styles.grid}>
      {items.map((item) =>
        item.type === 'image' ? (
          <Press key={item.id} aria-label="Open shared image" onPress={() => setViewed(photos.indexOf(item))}>
            <ActivityMediaView url={item.url} mediaType="image" style={styles.tile} />
          </Press>
        ) : (
          <Press
            key={item.id}
            aria-label="Open shared video"
            onPress={() => openAttachment(item, unavailable('Video', 'video'))}
            style={[styles.tile, styles.video]}
          >
            <VideoIcon size={28} color={colours.leaf} />
          </Press>
        ),
      )}
      <ActivityPhotoViewer photos={photos} startIndex={viewed} onClose={() => setViewed(null)} />
    </View>
  );
}

function FileRow({ item, isGpx }: { item: SharedMedia; isGpx: boolean }) {
  const isVoice = item.type === 'audio';
  const failure = isGpx
    ? unavailable('GPX file', 'gpx file')
    : isVoice
      ? unavailable('Voice note', 'voice note')
      : unavailable('File', 'file');
  return (
    <MenuRow
      role="link"
      Icon={isGpx ? MapPin : Paperclip}
      label={isVoice ? 'Voice note' : item.name}
      spoken={`Open ${isGpx ? 'GPX file ' : ''}${isVoice ? 'voice note' : item.name}`}
      onPress={() => openAttachment(item, failure)}
    />
  );
}

const styles = StyleSheet.create({
  nothing: { minHeight: 120, paddingTop: 40, color: colours.muted, fontSize: 15, textAlign: 'center' },
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  tile: { width: 100, height: 100, borderRadius: 14 },
  video: { alignItems: 'center', justifyContent: 'center', backgroundColor: CHARCOAL_ELEVATED },
});
