import RouteIcon from 'lucide-react-native/icons/route';
import Scissors from 'lucide-react-native/icons/scissors';
import User from 'lucide-react-native/icons/user';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { BADGE_ICONS } from '@/components/activities/badgeIcons';
import { StravaMark } from '@/components/activities/StravaMark';
import { Avatar } from '@/components/people/Avatar';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { activityOrigin } from '@/lib/activities/cardContent';
import { withOpacity } from '@/lib/ui/colour';
import { colours } from '@/lib/ui/theme';
import { navigation } from '@/platform/navigation';
import type { PageProps } from './useActivityPage';

const MAX_FACES = 5;

/** The activity's owner, type, date, name and participants. */
export function TitleBlock({ activity, facts }: PageProps) {
  const { user, name, completed, recordedLive, participants } = activity;
  const { badge, accentColour, dateLabel } = facts;
  const ownerName = user?.name ?? 'Scarrowden member';
  const ownerId = user?.id;
  const BadgeIcon = badge && BADGE_ICONS[badge.key];
  const origin = activityOrigin(activity);
  return (
    <View style={styles.block}>
      <View style={styles.row}>
        <Press
          aria-label={`View ${ownerName}'s profile`}
          disabled={!ownerId}
          hitSlop={4}
          onPress={() => navigation.push(`/profile/${encodeURIComponent(ownerId ?? '')}`)}
          style={styles.owner}
        >
          <Avatar image={user?.image} name={ownerName} colour={accentColour} size={38} />
          <Text numberOfLines={1} style={styles.ownerName}>
            {ownerName}
          </Text>
        </Press>
        {BadgeIcon && (
          <Pill
            icon={<BadgeIcon size={14} color={accentColour} />}
            label={badge.label}
            colour={accentColour}
          />
        )}
        {!completed && <Pill icon={<RouteIcon size={14} color={colours.leaf} />} label="Planned" />}
        {origin === 'stitched' ? (
          <Pill icon={<Scissors size={14} color={colours.muted} />} label="Stitched" />
        ) : origin === 'strava' ? (
          <Pill icon={<StravaMark size={14} />} label="Strava" colour={colours.strava} />
        ) : (
          recordedLive && <Pill icon={<View style={styles.dot} />} label="Live recorded" />
        )}
        <Text style={styles.date}>{dateLabel}</Text>
      </View>
      <Text role="heading" style={styles.title}>
        {name}
      </Text>
      {participants.length > 0 && (
        <View style={styles.people}>
          <View style={styles.faces}>
            {participants.slice(0, MAX_FACES).map((person) => (
              <View key={person.id} style={styles.face}>
                <Avatar image={person.image} name={person.name} Icon={User} size={26} />
              </View>
            ))}
          </View>
          <Text style={styles.with}>
            with {participants.map((person) => person.name || 'Explorer').join(', ')}
          </Text>
        </View>
      )}
    </View>
  );
}

function Pill({ icon, label, colour }: { icon: ReactNode; label: string; colour?: string }) {
  return (
    <View style={[styles.pill, colour !== undefined && { borderColor: withOpacity(colour, 0.45) }]}>
      {icon}
      <Text style={[styles.pillText, colour === colours.strava && { color: colour }]}>{label}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: 10 },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  owner: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 10, opacity: 1 },
  ownerName: { flexShrink: 1, color: colours.text, fontSize: 16, fontWeight: '700' },
  date: { marginLeft: 'auto', color: colours.muted, fontSize: 13, fontWeight: '600', letterSpacing: 0.4 },
  title: { color: colours.text, fontSize: 27, lineHeight: 33, fontWeight: '800', letterSpacing: -0.6 },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 11,
    paddingVertical: 5,
    borderRadius: 999,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.14)',
  },
  pillText: { color: colours.soft, fontSize: 13, fontWeight: '600' },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: colours.error },
  people: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  faces: { flexDirection: 'row', paddingLeft: 8 },
  face: { marginLeft: -8 },
  with: { flex: 1, color: colours.soft, fontSize: 14, lineHeight: 20 },
});
