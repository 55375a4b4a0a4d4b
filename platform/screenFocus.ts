// `useFocusEffect` runs an effect whenever the screen comes to the front. Wrap the effect in `useCallback`.
export { useFocusEffect, useIsFocused } from 'expo-router';
