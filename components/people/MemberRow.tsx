import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import type { MemberSummary } from '@/lib/api/members';
import { colours } from '@/lib/ui/theme';
import { Avatar } from './Avatar';

interface Props {
  member: Pick<MemberSummary, 'name' | 'image' | 'location'>;
  /** What screen readers say: what pressing the row does. */
  label?: string;
  onPress?: () => void;
  /** Shown under the name instead of the member's location. */
  detail?: string | null;
  /** Shown at the end of the row: an icon, a switch or a button. */
  end?: ReactNode;
  avatarSize?: number;
  /** Replaces the avatar's colour, which otherwise depends on the name. */
  avatarColour?: string;
  disabled?: boolean;
}

/** A person in a list of people. Without `onPress`, the row can't be pressed. */
export function MemberRow(props: Props) {
  const { member, label, onPress, end, avatarSize, avatarColour } = props;
  const detail = props.detail === undefined ? member.location : props.detail;
  const content = (
    <>
      <Avatar image={member.image} name={member.name} size={avatarSize} colour={avatarColour} />
      <View style={styles.texts}>
        <Text numberOfLines={2} style={styles.name}>
          {member.name}
        </Text>
        {!!detail && (
          <Text numberOfLines={1} look="small">
            {detail}
          </Text>
        )}
      </View>
      {end}
    </>
  );
  if (!onPress) return <View style={styles.row}>{content}</View>;
  return (
    <Press aria-label={label} disabled={props.disabled} onPress={onPress} style={styles.row}>
      {content}
    </Press>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 60,
    flexDirection: 'row',
    // With large text on a small phone, a button moves below the name, which would otherwise be cut off.
    flexWrap: 'wrap',
    alignContent: 'center',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: 12,
    paddingVertical: 7,
  },
  texts: { flexGrow: 1, flexShrink: 1, flexBasis: 120, gap: 1 },
  name: { color: colours.text, fontSize: 16, fontWeight: '600' },
});
