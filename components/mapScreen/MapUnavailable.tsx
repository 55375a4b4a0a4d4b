import { StatusBar, StyleSheet, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { CHARCOAL, colours } from '@/lib/ui/theme';

export const MapUnavailable = () => (
  <View style={styles.screen}>
    <StatusBar barStyle="light-content" />
    <Text style={styles.title}>The map is not available in the development client.</Text>
    <Text style={styles.text}>Install the production build to use the map.</Text>
  </View>
);

const styles = StyleSheet.create({
  screen: { flex: 1, justifyContent: 'center', gap: 8, padding: 24, backgroundColor: CHARCOAL },
  title: { color: colours.text, fontSize: 18, fontWeight: '700', textAlign: 'center' },
  text: { color: colours.muted, fontSize: 15, textAlign: 'center' },
});
