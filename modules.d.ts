/** Pictures that ship with the app, as image views take them. */
declare module '*.png' {
  const source: number;
  export default source;
}
declare module '*.jpg' {
  const source: number;
  export default source;
}
declare module '*.jpeg' {
  const source: number;
  export default source;
}

/** The browser's half of React Native has no types of its own. */
declare module 'react-native-web/dist/exports/StyleSheet' {
  const StyleSheet: { create(styles: Record<string, unknown>): Record<string, unknown> };
  export default StyleSheet;
}
declare module 'react-native-web/dist/vendor/react-native/VirtualizedList/VirtualizedListContext' {
  export const VirtualizedListContextResetter: import('react').FC<{ children?: import('react').ReactNode }>;
}
