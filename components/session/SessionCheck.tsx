import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { AUTH_SCREEN_PALETTE as colours } from './palette';

/** Stands in for a screen until it is known whether somebody is signed in. */
export function SessionCheck() {
  return (
    <View style={styles.page} accessibilityLabel="Checking sign-in">
      <ActivityIndicator size="small" color={colours.green} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colours.bg, alignItems: 'center', justifyContent: 'center' },
});
