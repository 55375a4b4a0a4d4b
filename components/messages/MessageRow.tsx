import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/components/people/Avatar';
import { Text } from '@/components/ui/Text';
import { fmtDateLabel, fmtTime, sameDay } from '@/lib/messages/labels';
import type { ChatMessage } from '@/lib/messages/records';
import { withOpacity } from '@/lib/ui/colour';
import { CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { useUpToDate } from '@/lib/ui/useUpToDate';
import { MessageAttachment } from './MessageAttachment';

interface Props {
  message: ChatMessage;
  /** The time of the message before this one. Undefined for the oldest message. */
  olderTime?: string;
  isMine: boolean;
  isHighlighted: boolean;
  onOpenImage: (id: string) => void;
}

export function MessageRow({ message, olderTime, isMine, isHighlighted, onOpenImage }: Props) {
  const { content, createdAt, sender } = message;
  const name = sender?.name ?? 'Walker';
  const day = useUpToDate(() => fmtDateLabel(createdAt));
  const isFirstOfDay = olderTime === undefined || !sameDay(createdAt, olderTime);
  const attachment = <MessageAttachment message={message} isMine={isMine} onOpenImage={onOpenImage} />;
  return (
    <View style={styles.message}>
      {isFirstOfDay && <Text style={styles.day}>{day}</Text>}
      <View style={[styles.row, isMine && styles.mineRow, isHighlighted && styles.highlighted]}>
        {!isMine && (
          // No name is written in a chat, so screen readers say it for the picture.
          <View accessible role="img" aria-label={`${name} profile photo`}>
            <Avatar image={sender?.image} name={name} size={30} />
          </View>
        )}
        <View style={[styles.parts, isMine && styles.mineParts]}>
          {attachment}
          {!!content?.trim() && (
            <Text selectable style={[styles.bubble, isMine ? styles.mine : styles.theirs]}>
              {content}
            </Text>
          )}
          <Text style={styles.time}>{fmtTime(createdAt)}</Text>
        </View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  // Padding, not a gap between the rows: with a gap, a browser's mouse wheel stops before the oldest message.
  message: { paddingVertical: 5 },
  day: { paddingVertical: 10, color: colours.muted, fontSize: 13, fontWeight: '600', textAlign: 'center' },
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: 8, maxWidth: '86%' },
  mineRow: { alignSelf: 'flex-end' },
  highlighted: {
    // The margin makes up for padding and border, so that nothing moves when the highlight comes and goes.
    margin: -7,
    padding: 6,
    borderRadius: 18,
    borderWidth: 1,
    borderColor: colours.leaf,
    backgroundColor: withOpacity(colours.leaf, 0.14),
  },
  parts: { flexShrink: 1, alignItems: 'flex-start', gap: 4 },
  mineParts: { alignItems: 'flex-end' },
  bubble: {
    // Breaks a link that is longer than a line. Without this, browsers let it run off the screen.
    maxWidth: '100%',
    paddingHorizontal: 14,
    paddingVertical: 9,
    borderRadius: 18,
    overflow: 'hidden',
    fontSize: 16,
    lineHeight: 22,
  },
  mine: { borderBottomRightRadius: 5, color: colours.white, backgroundColor: colours.action },
  theirs: { borderBottomLeftRadius: 5, color: colours.text, backgroundColor: CHARCOAL_ELEVATED },
  time: { color: colours.muted, fontSize: 12, fontVariant: ['tabular-nums'] },
});
