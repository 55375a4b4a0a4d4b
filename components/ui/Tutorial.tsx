import type { LucideIcon } from 'lucide-react-native';
import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { type ReactNode, useRef, useState } from 'react';
import { Animated, type GestureResponderEvent, Platform, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { colours } from '@/lib/ui/theme';
import { Modal } from '@/platform/modal';
import { Button } from './Button';
import { IconTile } from './IconTile';
import { PanelHeader } from './PanelHeader';
import { Press } from './Press';
import { Text } from './Text';

interface ModalProps {
  label: string;
  visible: boolean;
  onClose: () => void;
  children: ReactNode;
}

/** The modal around a guide. It has the same height for all pages, so that the buttons don't move. */
export function TutorialModal({ label, visible, onClose, children }: ModalProps) {
  const { top, bottom } = useSafeAreaInsets();
  const room = { paddingTop: Math.max(12, top), paddingBottom: Math.max(12, bottom) };
  return (
    <Modal
      aria-label={label}
      transparent
      statusBarTranslucent
      visible={visible}
      animationType="fade"
      onRequestClose={onClose}
    >
      {/* Browsers focus the first focusable element. Without this one, a button would get a focus ring. */}
      <View tabIndex={-1} style={[styles.dimmed, room]}>
        <View style={styles.card}>{children}</View>
      </View>
    </Modal>
  );
}

const SWIPE_PX = 48;
/** A press that follows sooner than this is ignored, so that a double tap turns only one page. */
const PRESS_GAP_MS = 300;

/** Sideways swipes turn the pages. Other swipes scroll them. */
function useSwipe(onSwipe: (step: number) => void) {
  const start = useRef<{ x: number; y: number } | null>(null);
  // In browsers, the event itself has no position, only its `changedTouches` do.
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

const FADE_OUT_MS = 100;
const FADE_IN_MS = 180;

/** Fades the page out, turns it, and fades the next one in. Until then, further turns are ignored. */
function useFade(turnTo: (page: number) => void) {
  const [opacity] = useState(() => new Animated.Value(1));
  const isFading = useRef(false);
  const fade = (toValue: number, duration: number, then: () => void) =>
    Animated.timing(opacity, { toValue, duration, useNativeDriver: Platform.OS !== 'web' }).start(then);
  function fadeTo(page: number) {
    if (isFading.current) return;
    isFading.current = true;
    fade(0, FADE_OUT_MS, () => {
      turnTo(page);
      fade(1, FADE_IN_MS, () => {
        isFading.current = false;
      });
    });
  }
  return { opacity, fadeTo };
}

export interface TutorialPage {
  eyebrow: string;
  title: string;
  intro: string;
}

interface Props<Page extends TutorialPage> {
  title: string;
  Icon: LucideIcon;
  pages: readonly Page[];
  /** Renders the part below a page's introduction. */
  renderDetails: (page: Page) => ReactNode;
  /** Labels for the close button, the button that leaves the guide early, and the button on the last page. */
  closeLabels: [cross: string, leave: string, done: string];
  /** What screen readers say for "Back". */
  spokenBack?: string;
  /** Whether the pages fade into each other. */
  fades?: boolean;
  onClose: () => void;
}

/** A guide with several pages, which starts at the first one. */
export function Tutorial<Page extends TutorialPage>({
  title,
  Icon,
  pages,
  renderDetails,
  closeLabels,
  spokenBack = 'Previous step',
  fades = false,
  onClose,
}: Props<Page>) {
  const [at, setAt] = useState(0);
  const { opacity, fadeTo } = useFade(setAt);
  const last = pages.length - 1;
  function goTo(place: number) {
    if (place === at || !pages[place]) return;
    if (fades) fadeTo(place);
    else setAt(place);
  }
  const turn = (step: number) => goTo(at + step);
  const pressedAt = useRef(0);
  function press(then: () => void) {
    if (performance.now() - pressedAt.current <= PRESS_GAP_MS) return;
    pressedAt.current = performance.now();
    then();
  }
  const swipe = useSwipe(turn);
  const page = pages[at]!;
  const count = `Step ${at + 1} of ${pages.length}`;
  const [cross, leave, done] = closeLabels;
  return (
    <>
      <View style={styles.head}>
        <PanelHeader
          icon={<IconTile Icon={Icon} colour={colours.sage} size={42} />}
          title={title}
          closeLabel={cross}
          onClose={onClose}
        >
          <Text look="small">{count}</Text>
        </PanelHeader>
      </View>
      <View aria-label={count} style={styles.steps}>
        {pages.map((step, place) => (
          <Press
            key={step.title}
            aria-label={`Go to step ${place + 1}`}
            aria-current={place === at ? 'step' : undefined}
            aria-selected={place === at}
            onPress={() => goTo(place)}
            style={styles.step}
          >
            <View style={[styles.bar, place <= at && styles.reached]} />
          </Press>
        ))}
      </View>
      <Animated.View style={[styles.fill, { opacity }]}>
        {/* With a key per page, each page starts at its top. */}
        <ScrollView key={at} {...swipe} style={styles.fill} contentContainerStyle={styles.content}>
          <Text style={styles.eyebrow}>{page.eyebrow}</Text>
          <Text role="heading" style={styles.title}>
            {page.title}
          </Text>
          <Text look="reading">{page.intro}</Text>
          {renderDetails(page)}
        </ScrollView>
      </Animated.View>
      <View style={styles.foot}>
        <Button kind="quiet" size="small" label={leave} onPress={onClose} style={styles.leave} />
        {at > 0 && (
          <Button
            kind="outline"
            size="small"
            Icon={ChevronLeft}
            label="Back"
            spoken={spokenBack}
            onPress={() => press(() => turn(-1))}
          />
        )}
        <Button
          size="small"
          label={at === last ? done : 'Next'}
          end={at < last && <ChevronRight size={16} color={colours.white} />}
          onPress={() => press(() => (at === last ? onClose() : turn(1)))}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  dimmed: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 12,
    backgroundColor: 'rgba(8,10,8,0.92)',
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  card: {
    flex: 1,
    width: '100%',
    maxWidth: 560,
    maxHeight: 780,
    overflow: 'hidden',
    borderRadius: 24,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.08)',
    backgroundColor: '#171917',
  },
  head: { paddingTop: 12, paddingHorizontal: 18 },
  fill: { flex: 1, outlineStyle: 'solid', outlineWidth: 0 },
  steps: { flexDirection: 'row', gap: 6, paddingHorizontal: 18 },
  step: { flex: 1, height: 44, justifyContent: 'center' },
  bar: { height: 4, borderRadius: 2, backgroundColor: 'rgba(255,255,255,0.12)' },
  reached: { backgroundColor: colours.sage },
  content: { gap: 10, paddingHorizontal: 18, paddingTop: 6, paddingBottom: 24 },
  eyebrow: {
    color: colours.sage,
    fontSize: 12,
    fontWeight: '700',
    letterSpacing: 1.4,
    textTransform: 'uppercase',
  },
  title: { color: colours.text, fontSize: 25, lineHeight: 31, fontWeight: '800', letterSpacing: -0.4 },
  foot: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: 8,
    padding: 12,
    borderTopWidth: 1,
    borderTopColor: 'rgba(255,255,255,0.08)',
  },
  leave: { marginRight: 'auto' },
});
