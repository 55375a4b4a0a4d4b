import ArrowUpRight from 'lucide-react-native/icons/arrow-up-right';
import Calendar from 'lucide-react-native/icons/calendar';
import Mountain from 'lucide-react-native/icons/mountain';
import Repeat from 'lucide-react-native/icons/repeat';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { CairnIcon } from '@/components/ui/CairnIcon';
import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import type { SummitLogPage } from '@/lib/account/summitLog';
import { formatCount, formatDate, nounFor, roundHalfUp } from '@/lib/ui/format';
import { colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';
import { ClassProgressRow } from './ClassProgressRow';
import { FigureGrid } from './FigureGrid';

const [AMBER, PURPLE] = ['#d97706', '#c084fc'];

const EXPLORE = (
  <Button
    kind="quiet"
    size="small"
    Icon={ArrowUpRight}
    label="Explore"
    spoken="Explore classifications"
    onPress={() => navigation.push('/explore')}
  />
);

interface Props {
  /** The page of the log that was loaded last. */
  log: SummitLogPage;
  /** How many hills are listed below. */
  listedCount: number;
  isOwn: boolean;
}

/** The top of a summit log: its figures, and the progress in each hill list. */
export function SummitLogHeader({ log, listedCount, isOwn }: Props) {
  const { uniqueCount, repeatCount, highestFell, latestDate, classProgress, pagination } = log;
  const figures = (
    <FigureGrid
      figures={[
        {
          label: nounFor(uniqueCount, isOwn ? 'Unique Summit' : 'Unique Fell'),
          value: formatCount(uniqueCount),
          colour: AMBER,
          icon: <CairnIcon size={18} color={AMBER} />,
        },
        repeatCount > 0 && {
          label: nounFor(repeatCount, 'Repeat Climb'),
          value: formatCount(repeatCount),
          colour: colours.sky,
          icon: <Repeat size={18} color={colours.sky} />,
        },
        highestFell && {
          label: `Highest · ${highestFell.name}`,
          value: `${roundHalfUp(highestFell.metres)}m`,
          colour: colours.lime,
          icon: <Mountain size={18} color={colours.lime} />,
        },
        {
          label: 'Last Summit',
          value: formatDate(latestDate) ?? '—',
          colour: PURPLE,
          icon: <Calendar size={18} color={PURPLE} />,
        },
      ]}
    />
  );
  return (
    <View style={styles.head}>
      {isOwn ? (
        figures
      ) : (
        <Card title={`${log.name}'s Summits`} isCapital isRaised>
          {figures}
        </Card>
      )}
      {classProgress.length > 0 && (
        <Card
          title={isOwn ? 'Classifications' : 'Classification Progress'}
          isCapital
          action={isOwn && EXPLORE}
        >
          {classProgress.map((progress) => (
            <ClassProgressRow key={progress.key} progress={progress} isLink={isOwn} />
          ))}
        </Card>
      )}
      {listedCount > 0 && (
        <View style={styles.title}>
          <Text role="heading" style={styles.titleText}>
            All Summited Fells
          </Text>
          <Text style={styles.count}>{formatCount(pagination.total || uniqueCount || listedCount)}</Text>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { gap: 12 },
  title: { flexDirection: 'row', justifyContent: 'space-between', marginTop: 8, marginBottom: 4 },
  titleText: {
    color: colours.soft,
    fontSize: 13,
    fontWeight: '700',
    letterSpacing: 1.2,
    textTransform: 'uppercase',
  },
  count: { color: colours.muted, fontSize: 17, fontWeight: '700' },
});
