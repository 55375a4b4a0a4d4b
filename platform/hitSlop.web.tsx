import { type Insets, View } from 'react-native';

/** Browsers don't support `hitSlop`. So an invisible layer around a button takes touches for it. */
export function HitSlop({ around }: { around?: number | Insets | null }) {
  if (!around) return null;
  const {
    top = 0,
    right = 0,
    bottom = 0,
    left = 0,
  } = typeof around === 'number' ? { top: around, right: around, bottom: around, left: around } : around;
  return (
    <View
      aria-hidden
      style={{ position: 'absolute', top: -top, right: -right, bottom: -bottom, left: -left }}
    />
  );
}
