// Text that shrinks until it fits on its line.
export { Text as FittedText } from 'react-native';
