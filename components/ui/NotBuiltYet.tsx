import { StyleSheet, Text, View } from 'react-native';

/** Stands in for a screen that a later version brings. */
export function NotBuiltYet() {
  return (
    <View style={styles.page}>
      <Text style={styles.title}>Not built yet</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: '#111111', alignItems: 'center', justifyContent: 'center', padding: 24 },
  title: { color: '#f1f5f9', fontSize: 20 },
});
