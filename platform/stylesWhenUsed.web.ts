import StyleSheet from 'react-native-web/dist/exports/StyleSheet';

// A style becomes a rule of the page when it is first used, not when its file is loaded: most of those that come with
// the first screen's code belong to other screens.

type Styles = Record<string, unknown>;

const { create } = StyleSheet;

StyleSheet.create = (styles: Styles) => {
  for (const [name, style] of Object.entries(styles)) {
    const is = (property: PropertyDescriptor) =>
      Object.defineProperty(styles, name, { ...property, configurable: true, enumerable: true });
    is({
      get() {
        create({ [name]: style });
        is({ value: style, writable: true });
        return style;
      },
    });
  }
  return styles;
};
