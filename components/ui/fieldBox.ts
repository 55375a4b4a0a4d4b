import type { ViewStyle } from 'react-native';

/** The box of a form field. */
export const FIELD_BOX: ViewStyle = {
  flexDirection: 'row',
  alignItems: 'center',
  gap: 10,
  borderRadius: 14,
  borderWidth: 1,
  borderColor: 'rgba(255,255,255,0.1)',
  backgroundColor: 'rgba(255,255,255,0.06)',
};
