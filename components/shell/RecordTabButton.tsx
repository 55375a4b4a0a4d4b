import { useEffect, useState } from 'react';
import { Animated, type GestureResponderEvent, Platform, StyleSheet, View } from 'react-native';
import { Press } from '@/components/ui/Press';
import { colours } from '@/lib/ui/theme';
import { OutsideTabList } from '@/platform/outsideTabList';

interface Props {
  onPress: (event: GestureResponderEvent) => void;
  isRecording?: boolean;
  hasRecoverableSession?: boolean;
}

const LOOKS = {
  recording: {
    colour: '#ef4444',
    dotBorder: 'rgba(255,255,255,0.85)',
    label: 'Return to active recording',
    hint: 'Opens the recording currently in progress',
  },
  unfinished: {
    colour: colours.action,
    dotBorder: 'rgba(255,255,255,0.4)',
    label: 'Return to unfinished activity',
    hint: 'Opens the unsaved activity summary so it can be saved or discarded',
  },
  idle: {
    colour: colours.action,
    dotBorder: 'rgba(255,255,255,0.4)',
    label: 'Start recording',
    hint: 'Opens the activity recorder',
  },
};

export function RecordTabButton({ onPress, isRecording = false, hasRecoverableSession = false }: Props) {
  const look = LOOKS[isRecording ? 'recording' : hasRecoverableSession ? 'unfinished' : 'idle'];
  const [scale] = useState(() => new Animated.Value(1));
  useEffect(() => {
    if (!isRecording) return;
    const grow = (toValue: number) =>
      Animated.timing(scale, {
        toValue,
        duration: 750,
        useNativeDriver: Platform.OS !== 'web',
        // Lists render more rows only after all interactions, and this animation never ends.
        isInteraction: false,
      });
    const pulse = Animated.loop(Animated.sequence([grow(1.08), grow(1)]));
    pulse.start();
    return () => {
      pulse.stop();
      scale.setValue(1);
    };
  }, [isRecording, scale]);

  return (
    <View style={styles.slot}>
      <OutsideTabList>
        <Press
          aria-label={look.label}
          accessibilityHint={look.hint}
          onPress={onPress}
          hitSlop={8}
          style={styles.target}
        >
          <Animated.View style={[styles.circle, { backgroundColor: look.colour, transform: [{ scale }] }]}>
            <View style={[styles.dot, { borderColor: look.dotBorder }]} />
          </Animated.View>
        </Press>
      </OutsideTabList>
    </View>
  );
}

const styles = StyleSheet.create({
  slot: { flex: 1, alignItems: 'center' },
  target: { top: -20 },
  circle: { width: 58, height: 58, borderRadius: 29, alignItems: 'center', justifyContent: 'center' },
  dot: { width: 18, height: 18, borderRadius: 9, borderWidth: 2, backgroundColor: colours.white },
});
