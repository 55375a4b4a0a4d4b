import CalendarDays from 'lucide-react-native/icons/calendar-days';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import Route from 'lucide-react-native/icons/route';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import type { PersonalAscent } from '@/lib/hills/fellDetail';
import { formatDate, formatDistance, nounFor, roundHalfUp } from '@/lib/ui/format';
import { CHARCOAL_BORDER, CHARCOAL_ELEVATED, colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';
import { SectionCard } from './SectionCard';

const SHOWN_AT_FIRST = 5;

const dateOf = ({ baggedAt }: PersonalAscent) => formatDate(baggedAt) ?? 'Date unknown';

/** The user's ascents of this hill, latest first. */
export function SummitLog({ ascents }: { ascents: PersonalAscent[] }) {
  const [showsAll, setShowsAll] = useState(false);
  const [latest] = ascents;
  const count = ascents.length;
  return (
    <SectionCard title="Your Summit Log">
      <View style={styles.summary}>
        <View style={styles.tile}>
          <Text style={styles.count}>{count}</Text>
          <Text style={styles.countLabel}>{nounFor(count, 'Ascent')}</Text>
        </View>
        <View style={styles.texts}>
          <Text style={styles.strong}>{latest ? 'You have summited this fell' : 'Not summited yet'}</Text>
          <Text style={styles.quiet}>
            {latest
              ? `Latest ascent: ${dateOf(latest)}`
              : 'Record or upload an activity over this summit to add it to your log.'}
          </Text>
        </View>
      </View>
      {ascents.slice(0, showsAll ? count : SHOWN_AT_FIRST).map((ascent, at) => (
        <AscentRow key={`${ascent.id} ${ascent.baggedAt}`} ascent={ascent} number={count - at} />
      ))}
      {count > SHOWN_AT_FIRST && (
        <Button
          kind="quiet"
          size="small"
          label={showsAll ? 'Show fewer' : `See all ${count} ascents`}
          spoken={showsAll ? 'Show fewer summit ascents' : `Show all ${count} summit ascents`}
          onPress={() => setShowsAll(!showsAll)}
        />
      )}
    </SectionCard>
  );
}

function detailsOf({ route }: PersonalAscent): string | null {
  if (!route) return null;
  const { activityType, distance, ascent } = route;
  const details = [
    activityType,
    distance > 0 && formatDistance(distance, { m: null }),
    ascent > 0 && `${roundHalfUp(ascent)} m ascent`,
  ];
  return details.filter(Boolean).join(' · ') || 'Activity details';
}

function AscentRow({ ascent, number }: { ascent: PersonalAscent; number: number }) {
  const { route, isManual } = ascent;
  const withoutName = isManual ? 'Manual summit' : 'Activity unavailable';
  const date = dateOf(ascent);
  const Icon = route ? Route : CalendarDays;
  const content = (
    <>
      <Icon size={20} color={route ? colours.leaf : colours.muted} />
      <View style={styles.texts}>
        <View style={styles.line}>
          <Text style={styles.number}>Ascent #{number}</Text>
          <Text style={styles.quiet}>{date}</Text>
        </View>
        <Text numberOfLines={1} style={styles.strong}>
          {route?.name || withoutName}
        </Text>
        {route && <Text style={styles.quiet}>{detailsOf(ascent)}</Text>}
      </View>
      {route && <ChevronRight size={18} color={colours.muted} />}
    </>
  );
  if (!route) return <View style={styles.row}>{content}</View>;
  return (
    <Press
      aria-label={`Open activity for ascent ${number}, ${date}`}
      onPress={() => navigation.push(`/activity/${encodeURIComponent(route.id)}`)}
      style={styles.row}
    >
      {content}
    </Press>
  );
}

const styles = StyleSheet.create({
  summary: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  tile: {
    minWidth: 76,
    alignItems: 'center',
    padding: 10,
    borderRadius: 16,
    backgroundColor: CHARCOAL_ELEVATED,
  },
  count: { color: colours.good, fontSize: 26, fontWeight: '800' },
  countLabel: { color: colours.muted, fontSize: 12, fontWeight: '600' },
  texts: { flex: 1, gap: 2 },
  strong: { color: colours.text, fontSize: 15, fontWeight: '600' },
  quiet: { color: colours.muted, fontSize: 13, lineHeight: 18 },
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingTop: 12,
    borderTopWidth: 1,
    borderTopColor: CHARCOAL_BORDER,
  },
  line: { flexDirection: 'row', justifyContent: 'space-between', gap: 8 },
  number: { color: colours.leaf, fontSize: 13, fontWeight: '700' },
});
