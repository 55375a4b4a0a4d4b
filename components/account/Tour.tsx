import ChevronRight from 'lucide-react-native/icons/chevron-right';
import Mountain from 'lucide-react-native/icons/mountain';
import Navigation from 'lucide-react-native/icons/navigation';
import X from 'lucide-react-native/icons/x';
import { useRef, useState } from 'react';
import { Animated, Platform, Pressable, ScrollView, StyleSheet, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { Text } from '@/components/ui/Text';
import { canUseLiveRecording, resolveLiveRecordingRole } from '@/lib/session/liveRecordingRole';
import { readSessionToken, readStored } from '@/lib/storage/accountKeys';
import { colours } from '@/lib/ui/theme';
import { useLoad } from '@/lib/ui/useLoad';
import { TourStepPage } from './TourStepPage';
import { tourSteps } from './tourSteps';

const SAGE = '#9db492';

async function mayRecordLive(): Promise<boolean> {
  const [token, storedRole] = await Promise.all([readSessionToken(), readStored('user_role')]);
  if (!token) return canUseLiveRecording(storedRole);
  // Brings the stored role up to date for the next time.
  void resolveLiveRecordingRole(token, storedRole);
  return canUseLiveRecording(storedRole === 'admin' ? 'admin' : 'user');
}

/** One showing of the tour, from its first step. */
export function Tour({ onClose }: { onClose: () => void }) {
  const { value: canRecordLive = false } = useLoad('live recording', mayRecordLive);
  const steps = tourSteps(canRecordLive);
  const [index, setIndex] = useState(0);
  const [opacity] = useState(() => new Animated.Value(1));
  const isChanging = useRef(false);
  const isClosed = useRef(false);
  const isLast = index === steps.length - 1;
  const count = `Step ${index + 1} of ${steps.length}`;

  const fade = (toValue: number, duration: number, then: () => void) =>
    Animated.timing(opacity, { toValue, duration, useNativeDriver: Platform.OS !== 'web' }).start(then);

  function goTo(next: number) {
    if (isChanging.current || next === index) return;
    isChanging.current = true;
    fade(0, 100, () => {
      setIndex(next);
      fade(1, 180, () => {
        isChanging.current = false;
      });
    });
  }

  function close() {
    if (isClosed.current) return;
    isClosed.current = true;
    onClose();
  }

  return (
    <>
      <View style={styles.header}>
        <View style={styles.mark}>
          <Mountain size={22} color={SAGE} />
        </View>
        <View style={styles.heading}>
          <Text role="heading" maxFontSizeMultiplier={1.5} style={styles.title}>
            Take the Tour
          </Text>
          <Text maxFontSizeMultiplier={1.5} style={styles.count}>
            {count}
          </Text>
        </View>
        <Pressable role="button" aria-label="Close tour" onPress={close} style={styles.close}>
          <X size={20} color={colours.soft} />
        </Pressable>
      </View>
      <View aria-label={count} style={styles.progress}>
        {steps.map((step, place) => (
          <Press
            key={step.id}
            aria-label={`Go to step ${place + 1}`}
            aria-current={place === index ? 'step' : undefined}
            aria-selected={place === index}
            onPress={() => goTo(place)}
            style={styles.segment}
          >
            <View style={[styles.bar, place <= index && styles.reached]} />
          </Press>
        ))}
      </View>
      <Animated.View style={[styles.body, { opacity }]}>
        {/* The key starts each step at its top. */}
        <ScrollView key={index} contentContainerStyle={styles.content}>
          <TourStepPage step={steps[index]!} colour={SAGE} />
        </ScrollView>
      </Animated.View>
      <View style={styles.footer}>
        <Pressable role="button" onPress={close} style={styles.plain}>
          <Text maxFontSizeMultiplier={1.5} style={styles.skip}>
            Skip tour
          </Text>
        </Pressable>
        <View style={styles.steps}>
          {index > 0 && (
            <Pressable
              role="button"
              aria-label="Previous tour step"
              onPress={() => goTo(index - 1)}
              style={styles.plain}
            >
              <Text maxFontSizeMultiplier={1.5} style={styles.back}>
                Back
              </Text>
            </Pressable>
          )}
          <Pressable
            role="button"
            onPress={() => (isLast ? close() : goTo(index + 1))}
            style={({ pressed }) => [styles.next, pressed && styles.pressed]}
          >
            <Text maxFontSizeMultiplier={1.5} style={styles.nextLabel}>
              {isLast ? 'Finish tour' : 'Next'}
            </Text>
            {isLast ? (
              <Navigation size={16} color={colours.white} />
            ) : (
              <ChevronRight size={18} color={colours.white} />
            )}
          </Pressable>
        </View>
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingTop: 16,
    paddingLeft: 18,
    paddingRight: 10,
  },
  mark: {
    width: 44,
    height: 44,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(157,180,146,0.12)',
  },
  heading: { flex: 1 },
  title: { fontSize: 17, fontWeight: '700', color: colours.text },
  count: { fontSize: 13, color: colours.muted },
  close: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  progress: { flexDirection: 'row', gap: 6, paddingHorizontal: 18 },
  segment: { flex: 1, height: 44, justifyContent: 'center' },
  bar: { height: 4, borderRadius: 2, backgroundColor: 'rgba(255,255,255,0.12)' },
  reached: { backgroundColor: '#86a679' },
  body: { flex: 1 },
  content: { paddingHorizontal: 20, paddingTop: 6, paddingBottom: 24 },
  footer: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    rowGap: 4,
    paddingVertical: 12,
    paddingHorizontal: 12,
    borderTopWidth: 1,
    borderTopColor: 'rgba(255,255,255,0.08)',
  },
  steps: { flexDirection: 'row', alignItems: 'center', gap: 4, marginLeft: 'auto' },
  plain: { minHeight: 48, justifyContent: 'center', paddingHorizontal: 12 },
  skip: { fontSize: 14, fontWeight: '600', color: colours.muted },
  back: { fontSize: 15, fontWeight: '600', color: colours.soft },
  next: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingLeft: 20,
    paddingRight: 16,
    borderRadius: 14,
    backgroundColor: '#6f8d63',
  },
  pressed: { opacity: 0.8 },
  nextLabel: { fontSize: 15, fontWeight: '700', color: colours.white },
});
