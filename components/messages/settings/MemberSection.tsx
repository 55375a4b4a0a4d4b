import Ban from 'lucide-react-native/icons/ban';
import Flag from 'lucide-react-native/icons/flag';
import { StyleSheet, View } from 'react-native';
import { useBlock } from '@/components/people/useBlock';
import { Button } from '@/components/ui/Button';
import type { MemberSummary } from '@/lib/api/members';
import { navigation } from '@/platform/navigation';

interface Props {
  member: MemberSummary;
  /** A report about this person is being sent. */
  isReportBusy: boolean;
  onReport: () => void;
  onClose: () => void;
  onBlocked: () => void;
}

/** Buttons for the other person in a private chat: view profile, report, block. */
export function MemberSection({ member, isReportBusy, onReport, onClose, onBlocked }: Props) {
  const { id, name } = member;
  const block = useBlock(member, onBlocked);
  return (
    <View>
      <Button
        kind="quiet"
        label={`View ${name}'s profile →`}
        spoken={`View ${name}'s profile`}
        onPress={() => {
          onClose();
          navigation.push(`/profile/${encodeURIComponent(id)}`);
        }}
      />
      <View style={styles.buttons}>
        <Button
          size="small"
          kind="danger"
          Icon={Flag}
          label="Report User"
          spoken={`Report ${name}`}
          disabled={block.isBusy || isReportBusy}
          onPress={onReport}
          style={styles.button}
        />
        <Button
          size="small"
          kind="danger"
          Icon={Ban}
          label={block.isBusy ? 'Blocking…' : 'Block User'}
          spoken={`Block ${name}`}
          isBusy={block.isBusy}
          onPress={block.run}
          style={styles.button}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', gap: 8, marginTop: 6 },
  button: { flex: 1 },
});
