// Runs an effect whenever the screen comes to the front. The effect must keep its identity between renders.
export { useFocusEffect, useIsFocused } from 'expo-router';
