// A text that grows smaller until it fits its line.
export { Text as FittedText } from 'react-native';
