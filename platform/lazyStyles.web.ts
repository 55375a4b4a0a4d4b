import StyleSheet from 'react-native-web/dist/exports/StyleSheet';

// Creates the CSS of a style when the style is first used, not when its file loads. Most styles that load
// with the first screen belong to other screens.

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
