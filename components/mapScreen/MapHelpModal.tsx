import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import MapIcon from 'lucide-react-native/icons/map';
import X from 'lucide-react-native/icons/x';
import { useRef, useState } from 'react';
import {
  type GestureResponderEvent,
  Modal,
  ScrollView,
  StyleSheet,
  useWindowDimensions,
  View,
} from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ClassificationIcon } from '@/components/hills/ClassificationIcon';
import { Button } from '@/components/ui/Button';
import { IconButton } from '@/components/ui/IconButton';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { classificationLabelColor } from '@/lib/hills/classifications';
import { closeOver, pressGuard } from '@/lib/mapScreen/mapScreen';
import { colours } from '@/lib/ui/theme';
import { HELP_LISTS, HELP_PAGES, type MapHelpFeature } from './mapHelpPages';

const GREEN = '#86a67b';

function close() {
  pressGuard.armSheetTouchGuard();
  closeOver();
}

const SWIPE_PX = 48;

/** Sideways swipes turn the pages; others scroll them. */
function useSwipe(onSwipe: (step: number) => void) {
  const start = useRef<{ x: number; y: number } | null>(null);
  // In a browser only the finger itself has a place.
  const pointOf = ({ nativeEvent }: GestureResponderEvent) => {
    const { pageX: x, pageY: y } = nativeEvent.changedTouches[0] ?? nativeEvent;
    return { x, y };
  };
  return {
    onTouchStart: (event: GestureResponderEvent) => {
      start.current = pointOf(event);
    },
    onTouchCancel: () => {
      start.current = null;
    },
    onTouchEnd: (event: GestureResponderEvent) => {
      const from = start.current;
      start.current = null;
      if (!from) return;
      const { x, y } = pointOf(event);
      const [dx, dy] = [x - from.x, y - from.y];
      if (Math.abs(dx) >= SWIPE_PX && Math.abs(dx) > 1.25 * Math.abs(dy)) onSwipe(dx < 0 ? 1 : -1);
    },
  };
}

/** The map's guide, a page at a time. */
export function MapHelpModal() {
  const insets = useSafeAreaInsets();
  const [at, setAt] = useState(0);
  const last = HELP_PAGES.length - 1;
  const turn = (step: number) => setAt((page) => Math.min(last, Math.max(0, page + step)));
  const swipe = useSwipe(turn);
  const { eyebrow, title, intro, features } = HELP_PAGES[at]!;
  return (
    <Modal
      aria-label="Map Help"
      transparent
      statusBarTranslucent
      visible
      animationType="fade"
      onRequestClose={close}
    >
      <View
        style={[
          styles.backdrop,
          { paddingTop: Math.max(12, insets.top), paddingBottom: Math.max(12, insets.bottom) },
        ]}
      >
        <View style={styles.card}>
          <View style={styles.head}>
            <View style={styles.tile}>
              <MapIcon size={20} color={GREEN} />
            </View>
            <Text role="heading" style={styles.headTitle}>
              Map Help
            </Text>
            <Text style={styles.quiet}>
              Step {at + 1} of {HELP_PAGES.length}
            </Text>
            <IconButton Icon={X} label="Close map help" size={20} onPress={close} />
          </View>
          <View style={styles.segments}>
            {HELP_PAGES.map((page, i) => (
              <View key={page.title} style={[styles.segment, i <= at && styles.done]} />
            ))}
          </View>
          <ScrollView
            key={at}
            {...swipe}
            showsVerticalScrollIndicator={false}
            style={styles.page}
            contentContainerStyle={styles.content}
          >
            <Text style={styles.eyebrow}>{eyebrow}</Text>
            <Text role="heading" style={styles.title}>
              {title}
            </Text>
            <Text style={styles.intro}>{intro}</Text>
            <View style={styles.box}>
              <Text style={styles.boxTitle}>WHAT TO KNOW</Text>
              {features ? (
                features.map((feature) => <FeatureRow key={feature.label} {...feature} />)
              ) : (
                <ClassificationRows />
              )}
            </View>
            <Text style={[styles.quiet, styles.centred]}>Swipe left or right to move through help</Text>
          </ScrollView>
          <View style={styles.foot}>
            <Press aria-label="Close map help" onPress={close} style={styles.close}>
              <Text style={styles.closeText}>Close help</Text>
            </Press>
            {at > 0 && (
              <Button kind="outline" size="small" Icon={ChevronLeft} label="Back" onPress={() => turn(-1)} />
            )}
            <Button
              size="small"
              label={at === last ? 'Done' : 'Next'}
              end={at < last && <ChevronRight size={16} color={colours.white} />}
              onPress={() => (at === last ? close() : turn(1))}
            />
          </View>
        </View>
      </View>
    </Modal>
  );
}

const FeatureRow = ({ Icon, signs, label, colour, description }: MapHelpFeature) => (
  <View style={styles.row}>
    <View style={[styles.icon, { borderColor: `${colour}55`, backgroundColor: `${colour}14` }]}>
      {signs ? (
        signs.map(([Sign, signColour]) => <Sign key={signColour} size={14} color={signColour} />)
      ) : (
        <Icon size={18} color={colour} />
      )}
    </View>
    <View style={styles.texts}>
      <Text style={styles.label}>{label}</Text>
      <Text style={styles.quiet}>{description}</Text>
    </View>
  </View>
);

function ClassificationRows() {
  // Larger names don't fit beside what they mean.
  const isLarge = useWindowDimensions().fontScale > 1;
  return HELP_LISTS.map(([key, label, description]) => {
    const colour = classificationLabelColor(key);
    return (
      <View key={key} style={[styles.list, { borderColor: `${colour}42` }]}>
        <ClassificationIcon classification={key} size={34} />
        <View style={[styles.listTexts, isLarge && styles.stacked]}>
          <Text style={[styles.listName, { color: colour }]}>{label}</Text>
          <Text style={[styles.quiet, !isLarge && styles.texts]}>{description}</Text>
        </View>
      </View>
    );
  });
}

const styles = StyleSheet.create({
  backdrop: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 12,
    backgroundColor: 'rgba(8,10,8,0.92)',
  },
  card: {
    flex: 1,
    width: '100%',
    maxWidth: 560,
    maxHeight: 780,
    borderRadius: 24,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.08)',
    backgroundColor: '#171917',
  },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingTop: 10,
    paddingLeft: 16,
    paddingRight: 6,
  },
  tile: {
    width: 36,
    height: 36,
    borderRadius: 11,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(134,166,123,0.12)',
  },
  headTitle: { flex: 1, color: colours.text, fontSize: 17, fontWeight: '800' },
  segments: { flexDirection: 'row', gap: 4, paddingHorizontal: 16, paddingVertical: 10 },
  segment: { flex: 1, height: 4, borderRadius: 2, backgroundColor: 'rgba(255,255,255,0.1)' },
  done: { backgroundColor: GREEN },
  page: { flex: 1, outlineStyle: 'solid', outlineWidth: 0 },
  content: { gap: 10, paddingHorizontal: 18, paddingTop: 8, paddingBottom: 20 },
  eyebrow: { color: GREEN, fontSize: 12, fontWeight: '700', letterSpacing: 1.6 },
  title: { color: colours.text, fontSize: 25, lineHeight: 31, fontWeight: '800', letterSpacing: -0.4 },
  intro: { color: colours.soft, fontSize: 15, lineHeight: 22 },
  box: { gap: 8, marginTop: 6, padding: 14, borderRadius: 18, backgroundColor: 'rgba(255,255,255,0.04)' },
  boxTitle: { color: colours.muted, fontSize: 11, fontWeight: '700', letterSpacing: 1.2 },
  row: { flexDirection: 'row', gap: 12, paddingVertical: 4 },
  icon: {
    flexDirection: 'row',
    width: 38,
    height: 38,
    borderRadius: 12,
    borderWidth: 1,
    alignItems: 'center',
    justifyContent: 'center',
  },
  texts: { flex: 1 },
  label: { color: colours.text, fontSize: 15, fontWeight: '700' },
  quiet: { color: colours.muted, fontSize: 13, lineHeight: 19 },
  centred: { textAlign: 'center' },
  list: {
    minHeight: 50,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 10,
    paddingVertical: 6,
    borderRadius: 13,
    borderWidth: 1,
  },
  listTexts: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 10 },
  stacked: { flexDirection: 'column', alignItems: 'flex-start', gap: 0 },
  listName: { minWidth: 78, fontSize: 14, fontWeight: '700' },
  foot: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    padding: 12,
    borderTopWidth: 1,
    borderTopColor: 'rgba(255,255,255,0.07)',
  },
  close: { flex: 1, minHeight: 44, justifyContent: 'center', paddingHorizontal: 6 },
  closeText: { color: colours.muted, fontSize: 14, fontWeight: '600' },
});
