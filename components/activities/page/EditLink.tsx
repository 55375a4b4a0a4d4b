import Pencil from 'lucide-react-native/icons/pencil';
import { StyleSheet } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { activityPath } from '@/lib/activities/requests';
import { colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';

export const EditLink = ({ activityId, noun }: { activityId: string; noun: string }) => (
  <Press
    role="link"
    aria-label={`Edit ${noun}`}
    hitSlop={12}
    onPress={() => navigation.push(activityPath(activityId, '/edit'))}
    style={styles.link}
  >
    <Pencil size={13} color={colours.muted} />
    <Text style={styles.text}>Edit</Text>
  </Press>
);

const styles = StyleSheet.create({
  link: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  text: { color: colours.muted, fontSize: 14, fontWeight: '600' },
});
