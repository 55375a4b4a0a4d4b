import type { LucideIcon } from 'lucide-react-native';
import Eye from 'lucide-react-native/icons/eye';
import MessageCircle from 'lucide-react-native/icons/message-circle';
import { StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { countWithNoun } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';

export const ViewCount = ({ count }: { count: number }) => (
  <Count Icon={Eye} count={count} spoken={countWithNoun(count, 'view')} />
);

export const ReplyCount = ({ count }: { count: number }) => (
  <Count Icon={MessageCircle} count={count} spoken={countWithNoun(count, 'reply', 'replies')} />
);

const Count = ({ Icon, count, spoken }: { Icon: LucideIcon; count: number; spoken: string }) => (
  <View accessible role="img" aria-label={spoken} style={styles.count}>
    <Icon size={17} color={colours.muted} />
    <Text style={styles.number}>{count}</Text>
  </View>
);

const styles = StyleSheet.create({
  count: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  number: { color: colours.muted, fontSize: 14, fontWeight: '600', fontVariant: ['tabular-nums'] },
});
