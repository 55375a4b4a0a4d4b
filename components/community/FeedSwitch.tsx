import MessagesSquare from 'lucide-react-native/icons/messages-square';
import Users from 'lucide-react-native/icons/users';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Segments } from '@/components/ui/Segments';

const HALVES = [
  { key: 'community', label: 'My Community', Icon: Users },
  { key: 'forum', label: 'Mountain Forum', Icon: MessagesSquare },
] as const;

type Half = (typeof HALVES)[number]['key'];

interface Props {
  current: Half;
  onChoose: (half: Half) => void;
}

/** Switches between the two halves of the feed: the activities of followed walkers, and the forum. */
export function FeedSwitch({ current, onChoose }: Props) {
  const { width, fontScale } = useWindowDimensions();
  return (
    <View style={styles.place}>
      <Segments
        options={HALVES}
        chosen={current}
        isStacked={width < 360 || fontScale >= 1.6}
        onChoose={onChoose}
      />
    </View>
  );
}

const styles = StyleSheet.create({ place: { paddingHorizontal: 12, paddingTop: 10 } });
