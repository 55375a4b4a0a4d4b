import X from 'lucide-react-native/icons/x';
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { CHARCOAL } from '@/lib/ui/theme';
import { MapText } from './MapText';

interface Props {
  title: string;
  onClose: () => void;
  children: ReactNode;
}

/** Lies over the foot of the map. */
export function MapCard({ title, onClose, children }: Props) {
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <MapText accessibilityRole="header" style={styles.title}>
          {title}
        </MapText>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="Close"
          onPress={onClose}
          style={styles.close}
        >
          <X size={22} color="#94a3b8" />
        </Pressable>
      </View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    position: 'absolute',
    left: 10,
    right: 10,
    bottom: 10,
    maxHeight: '70%',
    gap: 12,
    padding: 16,
    borderRadius: 18,
    backgroundColor: CHARCOAL,
  },
  head: { flexDirection: 'row', alignItems: 'flex-start', gap: 8 },
  title: { flex: 1, color: '#f1f5f9', fontSize: 20, fontWeight: '700' },
  close: {
    width: 44,
    height: 44,
    marginTop: -10,
    marginRight: -10,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
