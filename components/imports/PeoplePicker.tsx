import X from 'lucide-react-native/icons/x';
import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/components/people/Avatar';
import { MemberPicker } from '@/components/people/MemberPicker';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import type { MemberSummary, normaliseMemberList } from '@/lib/api/members';
import { CHARCOAL_CARD, colours } from '@/lib/ui/theme';

interface Props {
  /** What screen readers call the search field. */
  label: string;
  /** The API path of the search, unless it is the usual one. */
  path?: string;
  read?: typeof normaliseMemberList;
  /** Debounce after the last keystroke. */
  waitMs?: number;
  /** With "text", the other results stay after a choice. */
  clearsOnPick?: true | 'text';
  people: readonly MemberSummary[];
  onChange: (people: MemberSummary[]) => void;
}

/** Lets the user search for people by name and choose several. */
export function PeoplePicker(props: Props) {
  const { label, path, read, waitMs = 350, clearsOnPick = true, people, onChange } = props;
  return (
    <>
      <MemberPicker
        path={path}
        read={read}
        texts={{
          label,
          placeholder: 'Search by name…',
          tooShort: undefined,
          failure: 'Member search is unavailable. Check your connection and try again.',
        }}
        waitMs={waitMs}
        max={6}
        clearsOnPick={clearsOnPick}
        without={people.map(({ id }) => id)}
        rowLabel={(name) => `Invite ${name}`}
        onPick={(member) => onChange([...people, member])}
      />
      <View style={styles.people}>
        {people.map((member) => (
          <Press
            key={member.id}
            aria-label={`Remove ${member.name}`}
            onPress={() => onChange(people.filter(({ id }) => id !== member.id))}
            style={styles.person}
          >
            <Avatar name={member.name} image={member.image} size={28} />
            <Text style={styles.name}>{member.name}</Text>
            <X size={16} color={colours.muted} />
          </Press>
        ))}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  people: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  person: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingLeft: 8,
    paddingRight: 12,
    borderRadius: 22,
    backgroundColor: CHARCOAL_CARD,
  },
  name: { color: colours.text, fontSize: 15, fontWeight: '600' },
});
