import type { LucideIcon } from 'lucide-react-native';
import Paperclip from 'lucide-react-native/icons/paperclip';
import VideoIcon from 'lucide-react-native/icons/video';
import { StyleSheet, View } from 'react-native';
import { ActivityMediaView } from '@/components/media/ActivityMediaView';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { attachmentOf, openAttachment } from '@/lib/messages/media';
import type { ChatMessage } from '@/lib/messages/records';
import { CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { SharedRouteCard, UnavailableSharedRouteCard } from './SharedRouteCard';
import { VoiceNoteBubble } from './VoiceNoteBubble';

const NO_VIDEO = {
  title: 'Video unavailable',
  message: 'This video could not be opened. Please refresh the conversation and try again.',
};
const NO_FILE = { title: 'Attachment unavailable', message: 'This attachment could not be opened.' };

interface Props {
  message: ChatMessage;
  isMine: boolean;
  onOpenImage: (id: string) => void;
}

/** A message's picture, video, voice note, file or shared route. */
export function MessageAttachment({ message, isMine, onOpenImage }: Props) {
  const media = attachmentOf(message);
  if (!media) {
    if (message.mediaUrl) return <FileTile text="Attachment unavailable" />;
    if (message.sharedRoute) return <SharedRouteCard route={message.sharedRoute} />;
    return message.sharedRouteUnavailable ? <UnavailableSharedRouteCard /> : null;
  }
  if (media.type === 'image') {
    return (
      <Press aria-label="Open shared image" onPress={() => onOpenImage(media.id)}>
        <ActivityMediaView url={media.url} mediaType="image" style={styles.picture} />
      </Press>
    );
  }
  if (media.type === 'audio') return <VoiceNoteBubble uri={media.url} isMine={isMine} />;
  const isVideo = media.type === 'video';
  return (
    <Press
      role="link"
      aria-label={isVideo ? 'Open shared video' : `Open ${media.name}`}
      onPress={() => openAttachment(media, isVideo ? NO_VIDEO : NO_FILE)}
    >
      <FileTile
        Icon={isVideo ? VideoIcon : Paperclip}
        text={isVideo ? 'Tap to open video' : media.name}
        isTall={isVideo}
      />
    </Press>
  );
}

const FileTile = ({
  Icon = Paperclip,
  text,
  isTall,
}: {
  Icon?: LucideIcon;
  text: string;
  isTall?: boolean;
}) => (
  <View style={[styles.tile, isTall && styles.tall]}>
    <Icon size={isTall ? 30 : 20} color={colours.leaf} style={styles.icon} />
    <Text numberOfLines={1} style={styles.name}>
      {text}
    </Text>
  </View>
);

const styles = StyleSheet.create({
  picture: { width: 220, height: 160, borderRadius: 18 },
  tile: {
    minHeight: 48,
    maxWidth: 240,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 14,
    borderRadius: 16,
    backgroundColor: CHARCOAL_ELEVATED,
  },
  tall: { width: 220, height: 140, flexDirection: 'column', justifyContent: 'center' },
  icon: { flexShrink: 0 },
  name: { flexShrink: 1, color: colours.text, fontSize: 15, fontWeight: '600' },
});
