import { useLocalSearchParams } from 'expo-router';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { StyleSheet, View } from 'react-native';
import { CairnIcon } from '@/components/ui/CairnIcon';
import { IconTile } from '@/components/ui/IconTile';
import { Press } from '@/components/ui/Press';
import { ProgressBar } from '@/components/ui/ProgressBar';
import { Text } from '@/components/ui/Text';
import { classProgressColor, classProgressSlug, type SummitLogClassProgress } from '@/lib/account/summitLog';
import { firstParam, withQuery } from '@/lib/navigation/params';
import { colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';

interface Props {
  progress: SummitLogClassProgress;
  /** A press opens the hill list's page. */
  isLink: boolean;
}

/** How far a walker has come in one hill list. */
export function ClassProgressRow({ progress, isLink }: Props) {
  const { label, count, total } = progress;
  const opener = firstParam(useLocalSearchParams().from);
  const colour = classProgressColor(progress);
  const spoken = `${label}, ${count} of ${total} complete`;
  const content = (
    <>
      <View style={styles.line}>
        <IconTile Icon={CairnIcon} colour={colour} size={26} />
        <Text numberOfLines={1} style={styles.label}>
          {label}
        </Text>
        <Text style={[styles.count, { color: colour }]}>
          {count}
          <Text style={styles.total}>/{total}</Text>
        </Text>
        {isLink && <ChevronRight size={17} color={colours.faint} />}
      </View>
      <ProgressBar share={count / total} colour={colour} />
      <Text look="tiny">{Math.min(100, (count / total) * 100).toFixed(1)}% complete</Text>
    </>
  );
  if (!isLink) {
    return (
      <View accessible aria-label={spoken} style={styles.row}>
        {content}
      </View>
    );
  }
  const open = () => {
    const route = `/classification/${encodeURIComponent(classProgressSlug(progress))}`;
    navigation.push(withQuery(route, { from: 'hills', backLabel: 'Summit Log', hillsFrom: opener }));
  };
  return (
    <Press aria-label={spoken} onPress={open} style={styles.row}>
      {content}
    </Press>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: 52, gap: 6, paddingVertical: 4 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  label: { flex: 1, color: colours.text, fontSize: 15, fontWeight: '600' },
  count: { fontSize: 15, fontWeight: '800', fontVariant: ['tabular-nums'] },
  total: { color: colours.muted, fontWeight: '600' },
});
