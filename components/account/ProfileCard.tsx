import type { LucideIcon } from 'lucide-react-native';
import MapPin from 'lucide-react-native/icons/map-pin';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/components/people/Avatar';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { CHARCOAL_BORDER, CHARCOAL_CARD, colours } from '@/lib/ui/theme';

export interface ProfileFigure {
  label: string;
  value: string;
  /** What screen readers say for a figure that can be pressed. */
  spoken?: string;
  onPress?: () => void;
}

interface Props {
  name: string;
  image: string | null;
  /**
   * The record that the picture came with. After the record has loaded again, a failed picture is retried.
   */
  record: object;
  /** Shown in place of a missing picture, instead of the name's first letter. */
  Icon?: LucideIcon;
  location?: string | null;
  /** One more line, below the location. */
  note?: string;
  bio?: string | null;
  bioLines?: number;
  figures: ProfileFigure[];
  /** Shown at the picture's lower edge. */
  badge?: ReactNode;
  /** Buttons above the figures. */
  buttons?: ReactNode;
  /** Shown below the figures. */
  children?: ReactNode;
}

/** A person's picture, name, location, bio and figures. */
export function ProfileCard(props: Props) {
  const { name, location, note, bio, bioLines = 2, figures, badge, buttons, children, ...picture } = props;
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <View style={styles.picture}>
          <Avatar {...picture} name={name} colour={picture.Icon && colours.muted} size={76} />
          {badge}
        </View>
        <View style={styles.texts}>
          <Text role="heading" numberOfLines={2} maxFontSizeMultiplier={1.3} style={styles.name}>
            {name}
          </Text>
          {location && (
            <View style={styles.place}>
              <MapPin size={13} color={colours.muted} />
              <Text numberOfLines={1} style={styles.text}>
                {location}
              </Text>
            </View>
          )}
          {note && <Text style={styles.text}>{note}</Text>}
          {bio && (
            <Text numberOfLines={bioLines} style={styles.bio}>
              {bio}
            </Text>
          )}
        </View>
      </View>
      {buttons}
      <View style={styles.figures}>
        {figures.map((figure, at) => (
          <StatCell key={figure.label} {...figure} isFirst={at === 0} />
        ))}
      </View>
      {children}
    </View>
  );
}

function StatCell({ label, value, spoken, onPress, isFirst }: ProfileFigure & { isFirst: boolean }) {
  const style = [styles.cell, !isFirst && styles.divided];
  const content = (
    <>
      <Text numberOfLines={1} adjustsFontSizeToFit maxFontSizeMultiplier={1.2} style={styles.value}>
        {value}
      </Text>
      <Text numberOfLines={1} adjustsFontSizeToFit maxFontSizeMultiplier={1.15} style={styles.label}>
        {label}
      </Text>
    </>
  );
  return onPress ? (
    <Press aria-label={spoken} onPress={onPress} style={style}>
      {content}
    </Press>
  ) : (
    <View accessible style={style}>
      {content}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { overflow: 'hidden', borderRadius: 20, backgroundColor: CHARCOAL_CARD },
  head: { flexDirection: 'row', gap: 14, padding: 16 },
  // Keeps this box as tall as the picture, even beside long texts, because the badge sits at its lower edge.
  picture: { alignSelf: 'flex-start' },
  texts: { flex: 1, justifyContent: 'center', gap: 3 },
  name: { color: colours.text, fontSize: 20, fontWeight: '800', letterSpacing: -0.3 },
  place: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  text: { flexShrink: 1, color: colours.muted, fontSize: 14 },
  bio: { color: colours.soft, fontSize: 14, lineHeight: 19 },
  figures: { flexDirection: 'row', borderTopWidth: 1, borderColor: CHARCOAL_BORDER },
  // Widths follow the texts, because the longest label needs the most room. Texts that don't fit get smaller.
  cell: {
    flexGrow: 1,
    flexShrink: 1,
    minHeight: 60,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 1,
    padding: 6,
  },
  divided: { borderLeftWidth: 1, borderColor: CHARCOAL_BORDER },
  value: { color: colours.text, fontSize: 19, fontWeight: '800', fontVariant: ['tabular-nums'] },
  label: { color: colours.muted, fontSize: 11, fontWeight: '700', textTransform: 'uppercase' },
});
