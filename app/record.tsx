export { default } from './(tabs)/record';
